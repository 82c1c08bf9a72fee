// Models and results of the two settings windows.
#pragma once

#include "game/sudoku/api/level.h"

namespace screens {

// The data of the action "MainMenuSettingTabClicked".
NAMED_ENUM(SettingWindowTabType, std::int32_t, Settings, StaticCrossPromo)

// The result of the scenario "SettingsMainMenu", which needs no model.
struct SettingsMainMenuWindowScenarioResult {
    bool is_home = false; // the player wants to go back to the start window
};

// The model for opening the scenario "SettingsGame" over a paused level.
struct SettingsGameWindowScenarioModel {
    std::shared_ptr<sudoku::level::ISudokuGameLevelController> sudoku_game_level_controller;
    bool is_restart_enabled = false;
};
// At most one of these is true. With neither, the level goes on.
struct SettingsGameWindowScenarioResult {
    bool quit = false;
    bool restart = false;

    static SettingsGameWindowScenarioResult QuitLevel() { return {.quit = true}; }
    static SettingsGameWindowScenarioResult RestartLevel() { return {.restart = true}; }
};

} // namespace screens
