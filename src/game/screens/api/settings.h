// The two windows of the settings.
#pragma once

#include "game/sudoku/api/level.h"

namespace screens {

// Comes with the action "MainMenuSettingTabClicked".
NAMED_ENUM(SettingWindowTabType, std::int32_t, Settings, StaticCrossPromo)

// "SettingsMainMenu" starts without a model.
struct SettingsMainMenuWindowScenarioResult {
    bool is_home = false; // the player wants back to the start window
};

// "SettingsGame", over a paused level.
struct SettingsGameWindowScenarioModel {
    std::shared_ptr<sudoku::level::ISudokuGameLevelController> sudoku_game_level_controller;
    bool is_restart_enabled = false;
};
// With neither the level goes on; never both.
struct SettingsGameWindowScenarioResult {
    bool quit = false;
    bool restart = false;

    static SettingsGameWindowScenarioResult QuitLevel() { return {.quit = true}; }
    static SettingsGameWindowScenarioResult RestartLevel() { return {.restart = true}; }
};

} // namespace screens
