// What conditions may ask about the device and the player's coins and gems.
#pragma once

#include "engine/device/device.h"
#include "game/game_foundation/helpers/platform.h"
#include "game/game_foundation/user_data/currencies.h"

namespace game_foundation::dynamic_properties {

inline std::string PaymentSystemDynamicProperty() {
    using engine::device::Platform;
    constexpr Platform platform = engine::device::platform;
    return platform == Platform::Android ? "Google Play Store" : platform == Platform::Ios ? "iOS Store" : "Unknown";
}
inline std::string PlatformIdDynamicProperty() { return std::string(helpers::PlatformConsts::platform_id); }

inline bool IsFirstTierRegionDynamicProperty() {
    constexpr std::string_view first_tier[]{"US", "GB", "CA", "DE", "FR", "AU"};
    return std::ranges::count(first_tier, engine::device::Region()) > 0;
}

// The subgroup of both properties names a currency. They have no value for a currency that the player can't have, and 0
// for any other text.
inline std::optional<std::int32_t> UserProfileCountDynamicProperty(user_data::IUserProfileDataProvider& profile,
                                                                   std::string_view subgroup) {
    const auto type =
        engine::ParseEnum<user_data::UserProfileItemType>(subgroup, engine::Enumeration::Letters::AnyCase);
    if (!type) return 0;
    const user_data::IUserProfileItem* const item = profile.GetItemByType(*type);
    return item ? std::optional(item->GetIntValue()) : std::nullopt;
}
inline std::optional<std::string> UserProfileCountStringDynamicProperty(user_data::IUserProfileDataProvider& profile,
                                                                        std::string_view subgroup) {
    const auto count = UserProfileCountDynamicProperty(profile, subgroup);
    if (!count) return std::nullopt;
    return formatting::ToStringUI(formatting::LargeNumber::Of(*count), 1);
}

// The value is the subgroup itself, so that conditions can write a text constant.
inline std::string StringDynamicProperty(std::string_view subgroup) {
    return engine::EqualIgnoringCase(subgroup, "empty") ? "" : std::string(subgroup);
}

} // namespace game_foundation::dynamic_properties
