// Model and result of the scenario "StartLevel", the window between the main menu and a level of the campaign.
#pragma once

namespace screens {

struct StartLevelWindowScenarioModel {
    int level_index = 0;
};

// "BoosterUnlock" completes with this too, when starting the level has unlocked a booster.
struct StartLevelWindowScenarioResult {
    bool start_level = false;
    int level_index = 0;
    int additional_time = 0; // seconds
};

} // namespace screens
