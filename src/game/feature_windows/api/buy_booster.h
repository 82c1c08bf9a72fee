// The scenario "BuyBooster" offers one booster to a player who has none of its kind.
#pragma once

#include "game/economy/api/boosters.h"

namespace feature_windows {

struct BuyBoosterWindowScenarioModel {
    economy::boosters::BoosterType booster_type = economy::boosters::BoosterType::None;
};

struct BuyBoosterWindowScenarioResult {
    economy::boosters::BoosterType booster_type = economy::boosters::BoosterType::None;
    bool bought = false;
};

} // namespace feature_windows
