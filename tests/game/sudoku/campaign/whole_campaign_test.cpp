// Plays the whole campaign of the game's own content, from the first level to the last.
#include "game/sudoku/api/module.h"
#include "game/sudoku/board/board.h"
#include "game/sudoku/campaign/campaign.h"
#include "tests/game/played_game.h"

namespace sudoku::campaign {
namespace {

struct WholeCampaign : testing::Test, PlayedGame {
    // Solves the level by entering numbers at regular intervals, and returns how many numbers were entered.
    int Play(level::ISudokuGameLevelController& level, int seconds) {
        // The open cells are collected before play, because entering numbers changes which cells
        // are filled.
        std::vector<board::SudokuPuzzleCellView*> open;
        for (auto* const cell : level.SudokuGameLevelView().Cells())
            if (!cell->IsFilled()) open.push_back(cell);
        const int count = int(open.size());
        for (int i = 0, passed = 0; i < count; ++i) {
            // The count of passed seconds carries over from cell to cell, so rounding never adds
            // up. With 100 seconds and 30 cells the first numbers come after 3, 6 and 10 seconds,
            // and the last after exactly 100.
            for (; passed < seconds * (i + 1) / count; ++passed) World().Step(1);
            const int number = open[i]->TargetNumber();
            // With numbers first, a number stays selected for several cells, so it is clicked only
            // when the next cell needs another one. Otherwise the cell is chosen before its
            // number.
            const bool numbers_first = level.EnterNumbersFirst().Value();
            if (numbers_first && level.SelectedNumber().Value() != number) level.HandleNumberClicked(number);
            open[i]->ExternalClick();
            if (!numbers_first) level.HandleNumberClicked(number);
        }
        return count;
    }
};

// The share of the time limit that a player takes, and the stars that he gets for it.
constexpr std::pair<double, int> paces[]{{0.3, 3}, {0.6, 3}, {0.8, 2}, {0.95, 1}};

TEST_F(WholeCampaign, CanBeWon) {
    auto& campaign = Get<ICampaignGameModeFacade>();
    ASSERT_EQ(campaign.Levels().size(), 300u);
    for (int index = 0; !campaign.IsCompleted(); ++index) {
        SCOPED_TRACE(campaign.MaxLevelId());
        // Each round must unlock exactly one level. This also ends the test if a win is not
        // counted, as the loop would then never finish.
        ASSERT_EQ(campaign.MaxLevelIndex(), index);
        const auto flow =
            Get<IGameFlowModuleFacade>().CreateGameFlowController(GameModeType::Campaign, campaign.MaxLevelId(), index);
        const auto level = Get<ISudokuModuleFacade>().CreateSudokuGameLevelController(*flow).Result();
        // The listener hands the result on to the flow, which stores it in the campaign. It has to
        // be there before play starts, because the win comes during the last entry.
        const auto win = level->WinLevel.Subscribe([&] {
            const auto& result = *level->Result();
            flow->CompleteLevel(result.TotalScore(), result.stars_count, result.time_spent);
        });
        level->StartGame(0);
        flow->StartLevel();
        // Levels with an odd index are played with numbers first, the others with cells first.
        level->ChangeEnterNumberFirstState(index % 2 == 1);

        const auto& [pace, stars] = paces[index % std::size(paces)];
        const auto& data = level->SudokuGameLevelView().GameLevelData();
        const int seconds = int(pace * data.max_time);
        const int points = Play(*level, seconds) * data.points_per_cell;
        ASSERT_EQ(level->State(), level::SudokuGameLevelStateType::Win);
        const float time_left = float(data.max_time - seconds) / float(data.max_time);
        const CampaignGameModeLevelUserDataModel& record = *campaign.TryGetLevelUserData(index);
        EXPECT_TRUE(record.is_completed);
        EXPECT_EQ(record.stars_count, stars);
        // The share of time left is paid as a bonus on the points, rounded up. With 1234 points
        // and a fifth of the time left the bonus is 247, which makes 1481.
        EXPECT_EQ(record.score, points + int(std::ceil(time_left * float(points))));
        EXPECT_EQ(record.time_spent, seconds);
        EXPECT_EQ(record.attempts_count, 1);
        level->Destroy();
    }

    // Starts with empty user data, so whatever the second facade knows about the wins came through
    // the memento.
    CampaignGameModeUserDataProvider user_data;
    CampaignGameModeFacade next_run(user_data, campaign.CampaignGameProgressController());
    next_run.SetMemento(campaign.GetMemento());
    next_run.Initialize({.levels = campaign.Levels()});
    EXPECT_TRUE(next_run.IsCompleted());
    EXPECT_EQ(next_run.MaxLevelIndex(), 299);
    EXPECT_EQ(next_run.GetAllExistingLevelUserData().size(), 300u);
}

} // namespace
} // namespace sudoku::campaign
