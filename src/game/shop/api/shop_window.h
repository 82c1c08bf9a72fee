#pragma once

#include "game/game_foundation/user_data/currencies.h"

namespace shop {

// What the scenario "Shop" is opened with.
struct ShopWindowScenarioModel {
    // Where the player came from, for the statistics.
    std::string location_source;
    // The shop opens at the category that sells this currency.
    game_foundation::user_data::UserProfileItemType user_profile_item_type{};
};

} // namespace shop
