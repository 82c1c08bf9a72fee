#pragma once

#include <string>

namespace screens {

// What the scenario "Offer" is opened with.
struct OfferWindowScenarioModel {
    std::string offer_id;
    // The token of who opens it.
    std::string location_source;
    int level_index = -1;
};

} // namespace screens
