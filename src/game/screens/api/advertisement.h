// The scenario "Advertisement" shows a rewarded advertisement. Granting the reward is up to the scenario that opened
// it.
#pragma once

#include "library/ui_framework/custom_objects/custom_object.h"

namespace screens {

struct AdvertisementScenarioModel {
    std::string ad_id, placement_name;
    // The token of the scenario that opens it.
    std::string from;
    // Any data. It comes back unchanged in the result.
    ui_framework::custom_objects::ICustomObject callback_data;
};

struct AdvertisementScenarioResult {
    std::string ad_id, ad_placement, ad_from;
    bool result = false; // the player has watched the advertisement
    ui_framework::custom_objects::ICustomObject callback_data;
};

} // namespace screens
