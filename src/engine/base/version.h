// Versions of the game and of its data: two to four whole numbers, such as 3.2.30.
#pragma once

#include <array>

#include "engine/base/numbers.h"
#include "engine/base/text.h"

namespace engine {

class Version {
public:
    constexpr Version() = default;
    // None for a text that is no version.
    static std::optional<Version> Parse(std::string_view text) {
        const std::vector<std::string_view> pieces = Split(text, '.');
        if (pieces.size() < 2 || pieces.size() > 4) return std::nullopt;
        Version version;
        for (std::size_t i = 0; i < pieces.size(); ++i) {
            version.numbers_[i] = ParseNumber<int>(pieces[i]).value_or(missing);
            if (version.numbers_[i] < 0) return std::nullopt;
        }
        return version;
    }

    std::string ToString() const {
        std::string text = ToText(numbers_[0]);
        for (std::size_t i = 1; i < numbers_.size() && numbers_[i] != missing; ++i) text += "." + ToText(numbers_[i]);
        return text;
    }

    // 1.2 is older than 1.2.0.
    constexpr auto operator<=>(const Version&) const = default;

private:
    static constexpr int missing = -1;
    std::array<int, 4> numbers_{0, 0, missing, missing};
};

} // namespace engine
