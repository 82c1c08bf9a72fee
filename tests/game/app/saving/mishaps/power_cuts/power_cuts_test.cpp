/*
 * Collects what the disk would hold if the game stopped at any write, then starts from a sample of
 * those disks and checks that related changes were kept or lost together. A hook on each write
 * gathers the disks while the test plays, and it is taken off before they are replayed, since the
 * replay writes as well. The disks come from a power cut and, in two tests, also from a plain
 * kill.
 */
#include "game/economy/api/boosters.h"
#include "game/sudoku/api/game_progress.h"
#include "tests/game/app/saving/mishaps/mishaps.h"
#include "tests/game/played_level.h"

namespace app::saving {
namespace {

TEST_F(Mishaps, APowerCutAtAnyWriteCostsOnlyTheLastSecond) {
    // A disk together with the number of levels that it must at least contain.
    struct Cut {
        Disk disk;
        int safe_levels = 0;
    };
    std::vector<Cut> cuts;
    int safe_levels = 0;
    // The count is copied at the moment of the write, so each disk is judged by what was safe
    // then.
    power.AfterEachWrite = [&] { cuts.push_back({power.DiskAfterCut(), safe_levels}); };
    for (const Reachability network : {Reachability::LocalNetwork, Reachability::None, Reachability::LocalNetwork}) {
        Start(network);
        for (const int seconds : {1, 6}) {
            Win(1);
            Wait(1);
            // A win counts as safe only after a second. While the third is being saved the count
            // is still 2, so a cut may leave 2 or 3 levels.
            ++safe_levels;
            Wait(seconds);
        }
    }
    power.AfterEachWrite = {};

    for (const Cut& cut : SomeOf(std::move(cuts), 12)) {
        power.Restore(game, cut.disk);
        // Without network the progress can come only from the cut disk. The network returns
        // afterwards, to see that the server catches up.
        ASSERT_NO_FATAL_FAILURE(Start(Reachability::None));
        const auto [levels, coins] = Progress();
        ASSERT_THAT(levels, testing::AnyOf(cut.safe_levels, cut.safe_levels + 1));
        // Win changes levels and coins one after the other, so a pair that does not match means
        // that only one of them was saved.
        ASSERT_EQ(coins, levels * 100) << "half a change has survived";
        ASSERT_EQ(complaints.Count(engine::LogChannel::Error, "damaged"), 0);
        engine::device::SetReachability(Reachability::LocalNetwork);
        Win(1);
        Wait(20);
        ASSERT_EQ(ProgressOnServer(), std::pair(levels + 1, levels * 100 + 100));
    }
}

TEST_F(Mishaps, APowerCutLosesNeitherTheLevelInProgressNorTheDeviceId) {
    OpenLevel(game, 3);
    SolveLevel(game, 2);
    game.LeaveFor(engine::TimeSpan::Seconds(1));
    const std::string id = engine::device::UniqueId();
    // Saving something unrelated just before the cut puts the whole set of preferences at risk,
    // including the level in progress.
    game.Program().preferences.Set("the last moment", 1);
    game.Program().preferences.Save();
    power.Cut(game);
    Start();
    EXPECT_EQ(engine::device::UniqueId(), id);
    EXPECT_TRUE(game.Program().preferences.Has("CampaignGameProgress"));
}

TEST_F(Mishaps, WhoeverHasJustWonALevelKeepsTheWinOrTheLevel) {
    std::vector<Disk> ends;
    OpenLevel(game, 3);
    SolveLevel(game, 1);
    game.Run(0.2f);
    // Each write gives two disks, one as after a power cut and one as after a kill of the game
    // alone.
    power.AfterEachWrite = [&] { ends.insert(ends.end(), {power.DiskAfterCut(), ReadDisk()}); };
    SolveLevel(game);
    game.Run(1);
    power.AfterEachWrite = {};
    // With two disks for a write, more than ten means at least six writes, so there are enough
    // moments to choose from.
    ASSERT_GT(ends.size(), 10u);
    ASSERT_EQ(Campaign().MaxLevelIndex(), 4);
    EXPECT_FALSE(game.Program().preferences.Has("CampaignGameProgress")) << "a won level is offered again";

    int with_both = 0;
    for (const Disk& disk : SomeOf(std::move(ends), 20)) {
        power.Restore(game, disk);
        ASSERT_NO_FATAL_FAILURE(Start());
        const bool has_win = Campaign().MaxLevelIndex() == 4, has_level = game.Sees("StartGame/Continue");
        ASSERT_TRUE(has_win || has_level);
        // Without a level to continue the win must be there, as just checked, and nothing is left
        // to play.
        if (!has_level) continue;
        with_both += has_win;
        game.TapOn("StartGame/Continue");
        WaitForBoard(game);
        EXPECT_EQ(UnsolvedCells(game).size(), 1u);
        SolveLevel(game);
        EXPECT_EQ(Campaign().MaxLevelIndex(), 4);
        // If the disk already had the win, solving the last cell again must not count as a first
        // win.
        EXPECT_EQ(Campaign().IsFirstWin(), !has_win);
    }
    // The sample must hold at least one disk with both the win and the level, or the case of a
    // repeated win would go untested.
    EXPECT_GT(with_both, 0);
}

TEST_F(Mishaps, WhoeverHasJustUsedABoosterKeepsItOrItsEffect) {
    using namespace economy::boosters;
    const auto lamps = [&] { return game.Get<IBoosterStorageFacade>().GetAmount(BoosterType::MagicLamp); };
    game.Get<IBoostersUnlockModuleFacade>().UnlockBooster(BoosterType::MagicLamp);
    OpenLevel(game, 4);
    game.Run(2);
    const int lamps_before = lamps();
    const std::size_t open_before = UnsolvedCells(game).size();
    std::vector<Disk> ends;
    power.AfterEachWrite = [&] { ends.insert(ends.end(), {power.DiskAfterCut(), ReadDisk()}); };
    game.TapOn("Game/Boosters/MagicLamp");
    game.Run(3);
    power.AfterEachWrite = {};

    int with_effect = 0;
    for (const Disk& disk : SomeOf(std::move(ends), 12)) {
        power.Restore(game, disk);
        ASSERT_NO_FATAL_FAILURE(Start());
        // The lamp was not spent, so the player has lost nothing and the board need not show an
        // effect.
        if (lamps() == lamps_before) continue;
        ++with_effect;
        ASSERT_TRUE(game.Sees("StartGame/Continue"));
        game.TapOn("StartGame/Continue");
        WaitForBoard(game);
        game.Run(0.1f);
        // A spent lamp must have opened its six cells: with 30 unsolved before, 24 remain.
        EXPECT_EQ(UnsolvedCells(game).size(), open_before - 6);
    }
    // At least one disk must have the lamp spent, or the loop would have checked no effect at all.
    EXPECT_GT(with_effect, 0);
}

} // namespace
} // namespace app::saving
