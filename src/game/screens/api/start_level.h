// The scenario "StartLevel", between the main menu and a level of the campaign.
#pragma once

namespace screens {

struct StartLevelWindowScenarioModel {
    int level_index = 0;
};

// Comes from "StartLevel" or, when a booster was unlocked on the way, from "BoosterUnlock".
struct StartLevelWindowScenarioResult {
    bool start_level = false;
    int level_index = 0;
    int additional_time = 0; // seconds
};

} // namespace screens
