// The scenario "BoosterUnlock" takes the place of "StartLevel", and leaves the result that one would have left.
#pragma once

#include "game/economy/api/boosters.h"
#include "game/screens/api/start_level.h"

namespace screens {

struct BoosterUnlockWindowScenarioModel {
    StartLevelWindowScenarioResult start_level_window_scenario_result;
    economy::boosters::BoosterType booster_type{};
};

} // namespace screens
