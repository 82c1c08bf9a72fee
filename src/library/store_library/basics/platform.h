// The stores, by the names that the backend knows them under.
#pragma once

#include <array>

#include "engine/base/enumeration.h"

namespace store_library {

NAMED_ENUM(Platform, std::int32_t, Android, Amazon, Ios, Uwp, Editor, Unknown)

class PlatformContext {
public:
    static Platform GetPlatform() { return Platform::Android; }

    static std::string_view AsString(Platform platform) {
        return std::size_t(platform) < names.size() ? names[std::size_t(platform)] : "unknown";
    }
    static Platform CastToPlatformType(std::string_view text) {
        if (text == "common") return Platform::Editor;
        for (std::size_t number = 0; number < names.size(); ++number)
            if (names[number] == text) return Platform(number);
        return Platform::Unknown;
    }

private:
    static constexpr std::array<std::string_view, 5> names{"googleplay", "amazon", "ios", "winstore", "editor"};
};

} // namespace store_library
