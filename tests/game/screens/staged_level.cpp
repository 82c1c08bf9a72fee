#include "tests/game/screens/staged_level.h"

#include "game/sudoku/api/module.h"
#include "game/sudoku/board/board.h"

namespace screens {

using namespace sudoku;

StagedLevel::StagedLevel(PlayedGame& game, int level_index, Mode mode) : game(game) {
    const std::string id = game.Get<campaign::ICampaignGameModeFacade>().Levels().at(level_index).id;
    flow = game.Get<campaign::IGameFlowModuleFacade>().CreateGameFlowController(mode, id, level_index);
    level = game.Get<ISudokuModuleFacade>().CreateSudokuGameLevelController(*flow).Result();
    level->StartGame(0);
    level->SudokuGameLevelView().GetObject().SetPosition({100, 0});
}

StagedLevel& StagedLevel::Fill(float part) {
    for (auto* const cell : level->SudokuGameLevelView().Cells()) {
        if (cell->IsFilled() || level->LevelProgress() >= part) continue;
        level->SelectCell(cell);
        level->HandleNumberClicked(cell->TargetNumber());
    }
    return *this;
}

StagedLevel& StagedLevel::Win(int stars) {
    if (stars < 3) {
        level->TimerController().Stop();
        level->TimerController().Start(engine::TimeSpan::Seconds(20));
        game.Run(stars == 2 ? 16 : 19);
    }
    Fill(1);
    EXPECT_TRUE(game.RunUntil([&] { return level->Result().has_value(); }, 10));
    return *this;
}

StagedLevel& StagedLevel::RunOutOfTime() {
    level->TimerController().Stop();
    level->TimerController().Start(engine::TimeSpan::Seconds(0.1));
    EXPECT_TRUE(game.RunUntil([&] { return level->State() == level::SudokuGameLevelStateType::Lose; }, 10));
    return *this;
}

} // namespace screens
