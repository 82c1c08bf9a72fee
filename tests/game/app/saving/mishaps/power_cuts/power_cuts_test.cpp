#include "tests/game/app/saving/mishaps/mishaps.h"
#include "tests/game/played_level.h"

namespace app::saving {
namespace {

TEST_F(Mishaps, APowerCutAtAnyWriteCostsOnlyTheLastSecond) {
    struct Cut {
        Disk disk;
        int safe_levels = 0;
    };
    std::vector<Cut> cuts;
    int safe_levels = 0;
    power.AfterEachWrite = [&] { cuts.push_back({power.DiskAfterCut(), safe_levels}); };
    for (const Reachability network : {Reachability::LocalNetwork, Reachability::None, Reachability::LocalNetwork}) {
        Start(network);
        for (const int seconds : {1, 6}) {
            Win(1);
            Wait(1);
            ++safe_levels;
            Wait(seconds);
        }
    }
    power.AfterEachWrite = {};

    for (const Cut& cut : SomeOf(std::move(cuts), 12)) {
        power.Restore(game, cut.disk);
        ASSERT_NO_FATAL_FAILURE(Start(Reachability::None));
        const auto [levels, coins] = Progress();
        ASSERT_THAT(levels, testing::AnyOf(cut.safe_levels, cut.safe_levels + 1));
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
    game.Program().preferences.Set("the last moment", 1);
    game.Program().preferences.Save();
    power.Cut(game);
    Start();
    EXPECT_EQ(engine::device::UniqueId(), id);
    EXPECT_TRUE(game.Program().preferences.Has("CampaignGameProgress"));
}

} // namespace
} // namespace app::saving
