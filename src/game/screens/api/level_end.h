// Models and results of the scenarios that the puzzle screen opens when a level ends.
#pragma once

#include "game/sudoku/api/campaign.h"
#include "game/sudoku/api/level.h"

namespace screens {

// "WinLevel": the level is won. Opens the window for its mode, campaign or daily puzzle.
struct WinLevelScenarioModel {
    std::shared_ptr<sudoku::level::ISudokuGameLevelController> sudoku_game_level_controller;
    std::shared_ptr<sudoku::campaign::IGameFlowController> game_flow_controller;
};
struct WinLevelResultModel {
    bool play_next_level = false;
};

// "TimeExpired": the time is up, and the player can get more. That is added to the level before the scenario completes;
// the level stays paused.
struct TimerExpiredWindowScenarioModel {
    std::shared_ptr<sudoku::level::ISudokuGameLevelController> sudoku_game_level_controller;
};
struct TimerExpiredWindowScenarioResult {
    bool continue_level = false;
    int additional_time = 0; // seconds
};

// "LoseLevel": the time is up, and the player has taken no more.
struct LoseLevelWindowScenarioModel {
    std::shared_ptr<sudoku::level::ISudokuGameLevelController> sudoku_game_level_controller;
};
struct LoseLevelWindowScenarioResult {
    bool restart_level = false;
};

} // namespace screens
