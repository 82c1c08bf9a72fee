// The scenario "Advertisement" shows one that the player has asked for. Who opened it gives the reward.
#pragma once

#include "library/ui_framework/custom_objects/custom_object.h"

namespace screens {

struct AdvertisementScenarioModel {
    std::string ad_id, placement_name;
    // The token of who asks.
    std::string from;
    // Comes back as it is.
    ui_framework::custom_objects::ICustomObject callback_data;
};

struct AdvertisementScenarioResult {
    std::string ad_id, ad_placement, ad_from;
    bool result = false; // it was watched
    ui_framework::custom_objects::ICustomObject callback_data;
};

} // namespace screens
