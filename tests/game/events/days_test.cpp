// The daily puzzle and the wheel by the clock, without their windows.
#include "game/events/daily_spin/spin_controller.h"
#include "game/events/daily_sudoku/facade.h"
#include "game/sudoku/api/levels.h"
#include "tests/game/ads/watching.h"
#include "tests/game/events/daily_player.h"

namespace events {
namespace {

struct Days : DailyPlayer {
    // Takes all that is offered, and tells how many puzzles and free turns that were.
    std::pair<int, int> TakeAll() {
        std::pair taken{0, 0};
        // The limit of 5 ends the loop when a launched puzzle does not count as taken, so a
        // failure shows as a 5 instead of a hang.
        for (; HasPuzzle() && taken.first < 5; ++taken.first) Puzzle().LaunchLevel();
        for (; HasFreeTurn() && taken.second < 5; ++taken.second) Turn(SpinPriceType::Free);
        return taken;
    }
    static constexpr std::pair one_of_each{1, 1}, nothing{0, 0};
};

TEST_F(Days, EachOfSixtyDaysBringsOnePuzzleAndOneFreeTurn) {
    const DateTime first = At("2026-10-01 00:00:00"); // summer time ends on the 25th
    for (int day = 0; day < 60; ++day) {
        // The clock goes from 05:00 on day 35 straight to 07:00 on day 42. The eight resets in
        // between must not add up: one puzzle and one turn, not eight.
        if (day >= 35 && day < 42) continue; // a week away brings nothing extra
        SCOPED_TRACE(day);
        // Adds to the wall time and leaves the zone to the clock methods, so at(7) is 07:00 on 25
        // October as well, although that day has 25 hours.
        const auto at = [&](double hours) { return first + TimeSpan::Days(day) + TimeSpan::Hours(hours); };
        // Days ending in 3 begin with a restart and even days with a return from the background,
        // both after the reset at 06:00.
        if (day % 10 == 3) {
            StartAgainAt(at(9));
        } else if (day % 2 == 0) {
            ComeBackAt(at(7));
        } else {
            // The game is open when the day turns.
            ComeBackAt(at(6) - TimeSpan::Seconds(1));
            ASSERT_EQ(TakeAll(), nothing);
            game.Run(2.1f);
        }
        ASSERT_EQ(TakeAll(), one_of_each);

        ComeBackAt(at(24) - TimeSpan::Seconds(0.5));
        game.Run(1.1f);
        ASSERT_EQ(TakeAll(), nothing) << "midnight";
        // 29 hours after the day's midnight is 05:00 on the next day.
        day % 10 == 7 ? StartAgainAt(at(29)) : ComeBackAt(at(29));
        ASSERT_EQ(TakeAll(), nothing) << "an hour before the reset";
    }
}

// The puzzle was taken on 1 June, so it stays away when that date comes round again at 07:00. The
// wheel has passed 06:00 since the clock went back to 31 May, and so gives a second turn on 1
// June.
TEST_F(Days, WithTheClockSetBackByHoursThePuzzleWaitsForItsDayAndTheWheelForTheNextReset) {
    ASSERT_EQ(TakeAll(), one_of_each);
    StartAgainAt(At("2026-05-31 20:00:00"));
    EXPECT_EQ(TakeAll(), nothing);
    ComeBackAt(At("2026-06-01 07:00:00"));
    EXPECT_EQ(TakeAll(), std::pair(0, 1));

    ComeBackAt(At("2026-06-02 05:59:00"));
    EXPECT_FALSE(HasPuzzle());
    TakeAll();
    for (const char* const morning : {"2026-06-02 06:00:00", "2026-06-03 06:00:00"}) {
        ComeBackAt(At(morning));
        EXPECT_EQ(TakeAll(), one_of_each) << morning;
    }
}

// What was taken in 2027 counts as today's once the clock is back in 2026: nothing more on 1 June,
// but 2 June brings the next instead of a wait until 2027.
TEST_F(Days, AClockThatWasAYearAheadKeepsThePlayerWaitingForOneDay) {
    ComeBackAt(At("2027-06-01 12:00:00"));
    ASSERT_EQ(TakeAll(), one_of_each);
    for (const char* const same_day : {"2026-06-01 13:00:00", "2026-06-01 20:00:00"}) {
        StartAgainAt(At(same_day));
        EXPECT_EQ(TakeAll(), nothing) << same_day;
    }
    StartAgainAt(At("2026-06-02 07:00:00"));
    EXPECT_EQ(TakeAll(), one_of_each);
}

TEST_F(Days, AClockThatIsPutRightWhileTheGameIsOpenKeepsThePlayerWaitingForOneDay) {
    for (const bool is_away : {true, false}) {
        const auto set_clock = [&](const char* time) {
            is_away ? ComeBackAt(At(time)) : SetClock(At(time));
            // SetClock runs no frame itself, so the open game gets about two seconds to notice the
            // new time.
            game.Run(2.1f);
        };
        // From 23:00 on the last day of 9999 the next 06:00 would fall into the year 10000, so
        // this covers a reset that lies past four-digit years.
        for (const char* const ahead : {"2027-06-01 12:00:00", "9999-12-31 23:00:00"}) {
            SCOPED_TRACE(ahead);
            set_clock(ahead);
            ASSERT_EQ(TakeAll(), one_of_each);
            set_clock("2026-06-01 13:00:00");
            EXPECT_EQ(TakeAll(), nothing);
            set_clock("2026-06-02 07:00:00");
            EXPECT_EQ(TakeAll(), one_of_each);
        }
    }
}

// 21600 seconds are the 6 hours from midnight to the reset. One second before it the next reset is
// today's, and exactly at it already tomorrow's.
TEST(DailyReset, TheInstantOfTheResetBelongsToTheNewDay) {
    EXPECT_EQ(NextResetAfter(At("2026-06-01 05:59:59"), 21600), At("2026-06-01 06:00:00"));
    EXPECT_EQ(NextResetAfter(At("2026-06-01 06:00:00"), 21600), At("2026-06-02 06:00:00"));
}

TEST(DailyFeatures, OpenAtTheirLevelsAndStayOpen) {
    PlayedGame game;
    const auto open_at = [&](int level) {
        game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(level - 1);
        auto& puzzle = game.Get<daily_sudoku::IDailySudokuFacade>();
        auto& wheel = game.Get<daily_spin::IDailySpinFacade>();
        puzzle.ValidateFeature();
        wheel.ValidateFeature();
        return std::pair(puzzle.IsFeatureAvailableToken().Value(), wheel.IsFeatureAvailableToken().Value());
    };
    EXPECT_EQ(open_at(9), std::pair(false, false));
    EXPECT_EQ(open_at(10), std::pair(true, false));
    EXPECT_EQ(open_at(14), std::pair(true, true));
    game.Step();
    game.Kill();
    game.Start();
    // Level 2 is below both thresholds, so the two can only be true because they were saved before
    // the kill and validation does not close an open feature.
    EXPECT_EQ(open_at(2), std::pair(true, true));
}

// --- which level ---

TEST(DailyLevel, LiesAheadOfThePlayerOrBehindHimWhereTheCampaignEnds) {
    // 100 + 30 = 130 fits into 500 levels. With 130 levels the last index is 129, so the distance
    // is taken backwards: 100 - 30 = 70. From 0, neither 35 nor -35 fits into 30 levels, which
    // leaves 0.
    EXPECT_EQ(daily_sudoku::TargetLevelIndex(100, 500, 30), 130);
    EXPECT_EQ(daily_sudoku::TargetLevelIndex(100, 130, 30), 70);
    EXPECT_EQ(daily_sudoku::TargetLevelIndex(0, 30, 35), 0);
}

TEST_F(Days, TheDailyLevelIsAShortOneAheadAndStaysUntilTheNextDay) {
    std::set<std::string> seen;
    for (int day = 2; day < 12; ++day) {
        const std::string id = TodaysLevel();
        seen.insert(id);
        const auto& levels = game.Get<sudoku::campaign::ICampaignGameModeFacade>().Levels();
        const auto index = std::ranges::find(levels, id, [](const auto& level) { return level.id; }) - levels.begin();
        EXPECT_TRUE(index >= 13 + 20 - 5 && index <= 13 + 49 + 4) << id;
        const auto level = daily_sudoku::LoadLevelConfig(game.Get<sudoku::level_data::GameLevelsDataProvider>(), id);
        game.RunUntil([&] { return level.IsDone(); });
        EXPECT_LE(level.Result()->max_time, 600) << id;

        Puzzle().LaunchLevel();
        // Read without running a frame: once chosen, today's id is ready at once, and launching
        // the puzzle does not change it.
        EXPECT_EQ(Puzzle().GenerateLevelId().Result(), id);
        ComeBackAt(At("2026-06-01 07:00:00") + TimeSpan::Days(day - 1));
        EXPECT_EQ(Puzzle().CachedLevelId(), "");
    }
    EXPECT_GT(seen.size(), 1u);
}

// --- the wheel ---

TEST(WheelDraw, SegmentsLieEndToEndAndBehindTheLastComesTheFirst) {
    // Weights 1, 1 and 2 cover 0 to 1, 1 to 2 and 2 to 4. A border belongs to the segment that
    // begins there, and a place at the total of 4 wraps round to the first.
    const daily_spin::SpinRewardsModel wheel{.rewards = {{.weight = 1}, {.weight = 1}, {.weight = 2}}};
    for (const auto [place, segment] : {std::pair(0.5f, 0), {1, 1}, {3.99f, 2}, {4, 0}})
        EXPECT_EQ(&daily_spin::SegmentAt(wheel, place), &wheel.rewards[segment]) << place;
}

TEST_F(Days, AHundredThousandTurnsOfTheWheelMatchTheWeights) {
    constexpr int turns = 100'000;
    const auto& segments = Wheel().GetPossibleSpinRewards().rewards;
    std::vector<int> counts(segments.size());
    // Turn does not ask whether a free turn is left, so it can go on after the first. The address
    // within the rewards gives the index.
    for (int turn = 0; turn < turns; ++turn) ++counts[&Turn(SpinPriceType::Free) - segments.data()];

    double total = 0;
    for (const auto& segment : segments) total += segment.weight;
    for (std::size_t i = 0; i < segments.size(); ++i) {
        const double expected = turns * segments[i].weight / total;
        // The standard deviation of a count is at most the root of its expected value, so 10,000
        // expected hits may be off by 500 and a fair wheel hardly ever fails.
        EXPECT_NEAR(counts[i], expected, 5 * std::sqrt(expected)) << i;
    }
}

TEST_F(Days, EveryPackagedWheelHasNoBlankAndIsWorthAboutSixtyCoins) {
    const std::map<std::string, int> coins{
        {"profile.coins", 1},      {"profile.gems", 10},     {"booster.hint", 40},      {"booster.cellcheck", 25},
        {"booster.quickpick", 20}, {"booster.magiceye", 30}, {"booster.magiclamp", 120}};
    const auto config = PackagedWheel().spins_rewards;
    std::vector wheels{config.fallback_rewards};
    for (const auto& conditional : config.possible_rewards) wheels.push_back(conditional.rewards);
    for (const auto& wheel : wheels) {
        double worth = 0, total = 0;
        for (const auto& segment : wheel.rewards) {
            EXPECT_GT(segment.reward_model.amount, 0);
            // The mean is weighted: 50 coins and 7 gems with equal weights are worth (50 + 70) / 2
            // = 60. A reward that the map does not list makes at() throw.
            worth += segment.weight * double(segment.reward_model.amount * coins.at(segment.reward_model.HandlerKey()));
            total += segment.weight;
        }
        EXPECT_NEAR(worth / total, 60, 5);
    }
}

TEST_F(Days, TheFirstWheelWhoseConditionHoldsIsOffered) {
    auto config = PackagedWheel();
    const auto wheel = [](const char* condition, float weight) {
        return daily_spin::PossibleSpinRewardsModel{.availability_condition = {condition},
                                                    .rewards = {.rewards = {{.weight = weight}}}};
    };
    // The weights only serve to tell the wheels apart: 2 is the first whose condition is true.
    config.spins_rewards.possible_rewards = {wheel("false", 1), wheel("true", 2), wheel("true", 3)};
    Wheel().Initialize(config);
    EXPECT_EQ(Wheel().GetPossibleSpinRewards().rewards.at(0).weight, 2);
}

TEST_F(Days, ATurnForGemsFollowsTheBalanceAndHasNoLimit) {
    auto& for_gems = Spins(SpinPriceType::Gems);
    // With 7 gems a turn is too dear, with 8 it leaves 0, so the price is 8. Availability ignores
    // the balance, which has its own token.
    Gems().SetValue(7, {});
    EXPECT_FALSE(for_gems.IsEnoughResourcesForSpinToken().Value());
    Gems().SetValue(8, {});
    EXPECT_TRUE(for_gems.IsEnoughResourcesForSpinToken().Value());
    Turn(SpinPriceType::Gems);
    EXPECT_EQ(Gems().Value(), 0);
    EXPECT_TRUE(for_gems.IsSpinAvailableToken().Value());
}

TEST_F(Days, APurchaseByAdvertisementSucceedsOnlyWhenItIsWatched) {
    daily_spin::RewardedAdSpinPurchaseController purchase("daily_spin", game.Get<ads::IAdManager>());
    for (const bool is_watched : {false, true}) {
        ASSERT_TRUE(game.RunUntil([&] { return purchase.IsPurchaseAvailableToken().Value(); }, 10));
        const auto outcome = purchase.Purchase();
        game.TapOn(is_watched ? "StandInPanel/Close" : "StandInPanel/Leave");
        game.Run(5);
        EXPECT_EQ(outcome.Result().is_success, is_watched);
    }
}

TEST_F(Days, AWheelWithoutSegmentsTakesNoGems) {
    Gems().SetValue(20, {});
    const std::string before = JsonOf(Wheel().GetMemento());
    const daily_spin::SpinRewardsModel empty;
    EXPECT_THROW(Spins(SpinPriceType::Gems).Spin(empty).Result(), engine::ArgumentError);
    EXPECT_EQ(Gems().Value(), 20);
    EXPECT_EQ(JsonOf(Wheel().GetMemento()), before);
}

TEST_F(Days, TurnsWithoutAResetStayUsedUpAndAMissingCounterIsAnError) {
    auto config = PackagedWheel();
    config.spins_counter.spins.at(0).reset_spins_by_time_model.is_enabled = false;
    Wheel().Initialize(config);
    Turn(SpinPriceType::Free);
    ComeBackAt(At("2026-06-05 12:00:00"));
    EXPECT_FALSE(HasFreeTurn());
    // Four days pass 06:00 four times without giving the turn back, and there is no timer to wait
    // for.
    EXPECT_EQ(Spins(SpinPriceType::Free).ResetSpinsCountTimer().Value(), nullptr);

    config.spins_counter.spins.pop_back();
    EXPECT_THROW(Wheel().Initialize(config), engine::StateError);
}

TEST_F(Days, TheProfileKeepsThePuzzleAndTheWheelUnderTheirKeys) {
    ComeBackAt(At("2026-06-01 13:00:00"));
    TakeAll();
    // The time is saved day first and as wall time, 13:00 and not 11:00 UTC.
    EXPECT_EQ(JsonOf(Puzzle().GetMemento()),
              R"({"is_feature_available":true,"level_id":"","last_level_time":"01.06.2026 13:00:00",)"
              R"("is_notifications_enabled":true})");
    EXPECT_THAT(
        JsonOf(Wheel().GetMemento()),
        testing::StartsWith(R"({"is_feature_available":true,"is_notifications_enabled":true,"spins":[)"
                            R"({"price_type":"Free","spins_count":1,"last_spin_time":"01.06.2026 13:00:00"},)"));
}

} // namespace
} // namespace events
