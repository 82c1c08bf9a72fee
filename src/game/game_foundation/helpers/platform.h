#pragma once

#include "engine/device/device.h"
#include "engine/graphics/screen.h"

namespace game_foundation::helpers {

// The store that the game comes from, and what it is called there.
struct PlatformConsts {
    static constexpr std::string_view platform_id = engine::device::store;
    static constexpr std::string_view platform_name = "Google Play";
    static constexpr std::string_view platform_app_id = engine::device::application_id;
    static constexpr std::string_view ios_platform_id = "ios";
    static constexpr std::string_view app_name = "numbergrove";
    static constexpr std::string_view apple_id = "514930267";
};

NAMED_ENUM(DeviceType, int, Tablet, Phone)
// A tablet is large, and not too long for its width.
DeviceType GetDeviceType(const engine::graphics::Screen& screen);

} // namespace game_foundation::helpers
