// A real level without the screen around it, for the windows that are opened over one.
#pragma once

#include "game/screens/api/level_end.h"
#include "tests/game/played_game.h"

namespace screens {

struct StagedLevel {
    using Mode = sudoku::campaign::GameModeType;
    // It has begun, and its board is out of sight.
    explicit StagedLevel(PlayedGame& game, int level_index = 13, Mode mode = Mode::Campaign);

    // With the right numbers, until this part of the player's cells is filled.
    StagedLevel& Fill(float part);
    // As late as it takes for so many stars in the campaign.
    StagedLevel& Win(int stars = 3);
    StagedLevel& RunOutOfTime();

    WinLevelScenarioModel WinModel() const { return {level, flow}; }

    PlayedGame& game;
    std::shared_ptr<sudoku::campaign::IGameFlowController> flow;
    std::shared_ptr<sudoku::level::ISudokuGameLevelController> level;
};

} // namespace screens
