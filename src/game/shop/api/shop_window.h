#pragma once

#include "game/game_foundation/user_data/currencies.h"

namespace shop {

// What the scenario "Shop" is opened with.
struct ShopWindowScenarioModel {
    // Who opens it, for the statistics.
    std::string location_source;
    // It opens where this currency is sold.
    game_foundation::user_data::UserProfileItemType user_profile_item_type{};
};

} // namespace shop
