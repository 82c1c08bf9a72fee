// The scenario "BoosterUnlock" presents a new booster. It follows "StartLevel", and completes with the same result.
#pragma once

#include "game/economy/api/boosters.h"
#include "game/screens/api/start_level.h"

namespace screens {

struct BoosterUnlockWindowScenarioModel {
    StartLevelWindowScenarioResult start_level_window_scenario_result;
    economy::boosters::BoosterType booster_type{};
};

} // namespace screens
