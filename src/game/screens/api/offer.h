#pragma once

#include <string>

namespace screens {

// The model for opening the scenario "Offer".
struct OfferWindowScenarioModel {
    std::string offer_id;
    // The token of the scenario that opens it.
    std::string location_source;
    int level_index = -1;
};

} // namespace screens
