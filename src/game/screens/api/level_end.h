// The scenarios that the puzzle screen puts over itself when a level ends.
#pragma once

#include "game/sudoku/api/campaign.h"
#include "game/sudoku/api/level.h"

namespace screens {

// "WinLevel": shows the window that belongs to the level's mode.
struct WinLevelScenarioModel {
    std::shared_ptr<sudoku::level::ISudokuGameLevelController> sudoku_game_level_controller;
    std::shared_ptr<sudoku::campaign::IGameFlowController> game_flow_controller;
};
struct WinLevelResultModel {
    bool play_next_level = false;
};

// "TimeExpired": offers more time. What the player takes is added to the level, which stays paused.
struct TimerExpiredWindowScenarioModel {
    std::shared_ptr<sudoku::level::ISudokuGameLevelController> sudoku_game_level_controller;
};
struct TimerExpiredWindowScenarioResult {
    bool continue_level = false;
    int additional_time = 0; // seconds
};

// "LoseLevel": the player took no more time.
struct LoseLevelWindowScenarioModel {
    std::shared_ptr<sudoku::level::ISudokuGameLevelController> sudoku_game_level_controller;
};
struct LoseLevelWindowScenarioResult {
    bool restart_level = false;
};

} // namespace screens
