// What servers and configs call the platform, the player's language and place.
#pragma once

#include "engine/device/device.h"

namespace core::runtime {

struct CommonInfo {
    static constexpr std::string_view physical_platform = "android";
    // Chooses the variants of config assets.
    static constexpr std::string_view platform = engine::device::store.empty() ? "common" : engine::device::store;
};

// Two upper-case letters. They follow no standard but their own table: some are those of a country.
std::string_view ToISO_3166_1_alpha2(engine::device::Language language);

struct LocaleData {
    std::string Id;
    explicit operator bool() const { return !Id.empty(); }
};

} // namespace core::runtime
