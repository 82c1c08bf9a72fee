// Tests of levels that are made from the game's own content and services.
#include "game/sudoku/api/module.h"
#include "game/sudoku/board/board.h"
#include "tests/game/played_game.h"
#include "tests/game/sudoku/level/bare_level.h"

namespace sudoku::level {
namespace {

struct Levels : testing::Test, PlayedGame {
    // Result() hands over the finished controller, or the call throws engine::Error when the level
    // cannot be made, as for "level_0" below.
    std::shared_ptr<ISudokuGameLevelController> NewLevel(const std::string& id) {
        Flow flow(id);
        return Get<ISudokuModuleFacade>().CreateSudokuGameLevelController(flow).Result();
    }
};

TEST_F(Levels, FitEveryBoard) {
    std::set<std::pair<int, int>> boards;
    for (const auto& entry : Get<level_data::GameLevelsDataProvider>().game_levels_data) {
        const auto record = Get<level_data::SudokuGameLevelDataProvider>().GetLevelData(entry.level_id).Result();
        // Plays just the first level of each pair of grid and overlap type, because emplace
        // reports false for a pair seen before. The count after the loop shows that the content
        // has as many pairs as there are shapes.
        if (!boards.emplace(int(record->grid_type), int(record->overlap_type)).second) continue;
        const auto level = NewLevel(entry.level_id);
        level->StartGame(0);
        Solve(*level);
        EXPECT_EQ(level->State(), SudokuGameLevelStateType::Win) << entry.level_id;
        // The address is taken before Destroy because the board outlives its level: it is switched
        // off and then handed to the next level.
        const auto* const board = &level->SudokuGameLevelView();
        level->Destroy();
        EXPECT_FALSE(board->GetObject().IsActive());
        const auto next = NewLevel(entry.level_id);
        EXPECT_EQ(&next->SudokuGameLevelView(), board) << "a board serves one level after another";
        next->Destroy();
    }
    EXPECT_EQ(boards.size(), shapes::AllShapes().size());

    engine::LogCapture log;
    EXPECT_THROW(NewLevel("level_0"), engine::Error);
}

TEST_F(Levels, AHintThatIsStillRunningDoesNotChangeTheNextPuzzle) {
    const auto level = NewLevel("level_001");
    const auto record = std::make_shared<level_data::SudokuGameLevelDataModel>();
    record->pt_level_type = "four open cells";
    record->max_time = 600;
    level_data::SudokuPrefilledLevelsDataProvider puzzles;
    // The part before the colon marks given cells with 1, the part after it is the solution. Cells
    // 6, 7, 14 and 15 are open with the solution 1, 2, 2, 1, so 1 in cell 14 and 2 in cell 15 are
    // wrong but break no rule.
    puzzles.SetData({{.level_type = record->pt_level_type, .layouts = {{"1111110011111100:1234341221434321"}}}});
    level->SudokuGameLevelView().Initialize(record, puzzles, Get<level_data::SudokuGameModuleDataProvider>());
    level->StartGame(0);
    const auto boosters = Get<ISudokuModuleFacade>().CreateSudokuGameBoostersController(level);
    const std::string board = level->SudokuGameLevelView().Serialize();

    // In one case the booster waits for the animation of a wrong number that it removes, in the other for that of the
    // revealed cell.
    for (const bool has_wrong_number : {true, false}) {
        if (has_wrong_number) {
            Enter(*level, 14, 1);
            Enter(*level, 15, 2);
        }
        const auto hint = boosters->RunBooster(BoosterType::Hint);
        PlayedGame::Run(0.05);
        EXPECT_FALSE(hint.IsDone());
        EXPECT_EQ(Cell(*level, 14).Number() == 1, has_wrong_number);
        level->RestartGame();
        Enter(*level, 14, 2);
        PlayedGame::Run(3);
        EXPECT_TRUE(hint.IsDone());
        EXPECT_FALSE(boosters->IsBoosterRunning().Value());
        // A single undo must lead back to the untouched board with no command left, so the
        // interrupted hint has added none of its own. This also gives the second round the same
        // start.
        EXPECT_TRUE(level->UndoPreviousAction().Result());
        EXPECT_EQ(level->SudokuGameLevelView().Serialize(), board);
        EXPECT_FALSE(level->CommandsExecutor().HasCommands());
    }

    // The booster has to finish even though its level is destroyed while it runs.
    const auto lamp = boosters->RunBooster(BoosterType::MagicLamp);
    level->Destroy();
    PlayedGame::Run(3);
    EXPECT_TRUE(lamp.IsDone());
}

} // namespace
} // namespace sudoku::level
