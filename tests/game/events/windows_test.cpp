// The windows of the wheel and of the daily puzzle.
#include "engine/ui/control.h"
#include "game/economy/api/deferred_rewards.h"
#include "game/economy/api/ungiven_rewards.h"
#include "game/screens/api/daily_sudoku.h"
#include "game/screens/api/main_menu.h"
#include "game/screens/wheel/wheel_scenario.h"
#include "game/screens/wheel/wheel_view.h"
#include "game/sudoku/api/levels.h"
#include "library/ui_framework/navigation/navigation_manager.h"
#include "tests/game/ads/watching.h"
#include "tests/game/customer.h"
#include "tests/game/events/daily_player.h"
#include "tests/game/played_level.h"

namespace events {
namespace {

using testing::ElementsAre;

struct WheelWindow : DailyPlayer {
    // Sector 0 holds 100 coins, sector 1 holds 101, and so on; only one of them can be drawn.
    void OpenRigged(int winner, int free_turns = 1, int sectors = 8) {
        auto config = PackagedWheel();
        config.spins_counter.spins.at(0).max_count = free_turns;
        // The packaged rewards are cleared so that the fallback list is the only one left to draw
        // from. With weight 1 for the winner and 0 for the others the draw is certain:
        // OpenRigged(3) pays 103 coins.
        config.spins_rewards = {};
        for (int sector = 0; sector < sectors; ++sector)
            config.spins_rewards.fallback_rewards.rewards.push_back(
                {.reward_model = {"profile", "coins", 100 + sector}, .weight = sector == winner ? 1.f : 0.f});
        Wheel().Initialize(config);
        game.Open(ScenarioType::DailySpin);
    }
    bool ShowsPrize() { return game.Sees("DailySpin/Award"); }
    // A failed ASSERT leaves only this helper and not the test that called it, so the checks after
    // it still run.
    void WaitForPrize() {
        ASSERT_TRUE(game.RunUntil([&] { return ShowsPrize(); }, 10));
        game.Run(0.5f);
    }
    void Collect() {
        WaitForPrize();
        game.TapOn("DailySpin/Collect");
        game.Run(0.5f);
    }
    // Reads the label of the sector whose place is nearest to the pointer. It asks for sectors 0
    // to 7, so it fits a wheel of eight.
    std::string UnderThePointer() {
        const engine::Vector2 pointer = game.PlaceOf(*game.Find("DailySpin/Pointer"));
        return game.TextOf(std::ranges::min(
            std::views::iota(0, 8) |
                std::views::transform([](int i) { return "DailySpin/Sector" + std::to_string(i); }),
            {}, [&](const std::string& sector) { return (game.PlaceOf(*game.Find(sector)) - pointer).Length(); }));
    }
    // Keeps the order of this list, so an expectation has to name the visible parts in the same
    // order, such as ForAd before ForGems.
    std::vector<std::string> Shown() {
        std::vector<std::string> parts{"Free", "ForAd", "ForGems", "Ready", "Next", "Reminder", "Close", "Award"};
        std::erase_if(parts, [&](const std::string& part) { return !game.Sees("DailySpin/" + part); });
        return parts;
    }
    auto& Ungiven() { return game.Get<economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade>(); }
};

TEST_F(WheelWindow, StopsOnThePrizeThatItGrantsFromEverySector) {
    // The same wheel goes on from wherever it has stopped, until it has left and reached every sector.
    auto config = PackagedWheel();
    config.spins_rewards = {};
    for (int sector = 0; sector < 8; ++sector)
        config.spins_rewards.fallback_rewards.rewards.push_back(
            {.reward_model = {"profile", "coins", 100 + sector}, .weight = 1});
    Wheel().Initialize(config);
    // Uses up the free turn first, so that the window offers turns for gems from the start.
    Turn(SpinPriceType::Free);
    Gems().SetValue(10'000, {});
    game.Open(ScenarioType::DailySpin);

    std::set<std::string> left;
    // The sector under the pointer before a turn is the one the wheel leaves. The first turn is
    // not counted, as the wheel has not stopped on a prize yet. The limit of 200 ends the loop if
    // some sector never comes.
    for (int turn = 0; left.size() < 8 && turn < 200; ++turn) {
        if (turn > 0) left.insert(UnderThePointer());
        const int before = Coins().Value();
        game.TapOn("DailySpin/ForGems");
        WaitForPrize();
        const std::string won = std::to_string(Coins().Value() - before);
        // Every sector has its own amount, so the coins that were added identify it: 104 coins
        // mean sector 4, and the label under the pointer must read the same.
        ASSERT_EQ(UnderThePointer(), won);
        ASSERT_EQ(game.TextOf("DailySpin/Award/Prize"), won);
        // Eight sectors are 45 degrees each, so a wheel that rests in the middle of a sector
        // stands at a multiple of 45.
        ASSERT_NEAR(std::remainder(game.Find("DailySpin/Spinner")->LocalRotation().ZDegrees(), 45), 0, 0.01);
        Collect();
    }
    EXPECT_EQ(left.size(), 8u);
    EXPECT_TRUE(game.Get<economy::rewards::IRewardDeferredStorage>().IsEmpty());
}

TEST_F(WheelWindow, TurnsClockwiseUntilThePrizeThatWasWonIsAtTheTopWithAnyCountOfPrizes) {
    for (const int sectors : {2, 5, 12}) {
        SCOPED_TRACE(sectors);
        // The last sector wins, and a max_count of 0 does not use the free turn up, so all three
        // rounds can tap Free.
        OpenRigged(sectors - 1, 0, sectors);
        const auto& spinner = *game.Find("DailySpin/Spinner");
        game.TapOn("DailySpin/Free");
        float backwards = 0, before = spinner.LocalRotation().ZDegrees();
        game.RunUntil([&] {
            const float now = spinner.LocalRotation().ZDegrees();
            // Growing degrees mean a turn against the clock, and only those are added up. The
            // remainder brings the difference into -180 to 180, so the step from 0 to 359 counts
            // as one degree and not as almost a full circle.
            backwards += std::max(0.f, std::remainder(now - std::exchange(before, now), 360.f));
            return ShowsPrize();
        });
        // Half a sector is 180 degrees divided by the count, and 181 leaves a little room: 90.5
        // for two sectors, 36.2 for five and about 15.1 for twelve.
        EXPECT_LT(backwards, 181.f / float(sectors)) << "it only settles back by half a sector";
        Collect();
        game.SavePicture("daily/wheel_of_" + std::to_string(sectors));

        const std::string won = "DailySpin/Sector" + std::to_string(sectors - 1);
        ASSERT_EQ(game.TextOf(won), std::to_string(100 + sectors - 1));
        // The prize must stand straight above the hub: no offset sideways, and a positive y, which
        // points up.
        const engine::Vector2 from_the_hub = game.PlaceOf(*game.Find(won)) - game.PlaceOf(spinner);
        EXPECT_NEAR(from_the_hub.x, 0, 1);
        EXPECT_GT(from_the_hub.y, 0);
        game.PressBack();
        game.Settle();
    }
}

TEST_F(WheelWindow, GrantsAndShowsItsPrizeThoughItStopsUnderAnotherWindow) {
    OpenRigged(3);
    game.TapOn("DailySpin/Free");
    // Another window covers the wheel for the whole turn. The prize must be granted meanwhile and
    // its award must still be there when the cover is closed.
    ui_framework::navigation::NavigationManager::Current().AddScenario("DailySudokuWaiting");
    game.Run(10);
    game.PressBack();
    game.Run(1);
    EXPECT_THAT(Shown(), ElementsAre("Award"));
    EXPECT_EQ(Coins().Value(), 103);
    EXPECT_FALSE(Ungiven().HasAnyRewards());
    Collect();
    EXPECT_FALSE(ShowsPrize());
}

TEST_F(WheelWindow, GrantsItsPrizeOnceAlthoughACounterOfCoinsFails) {
    OpenRigged(3);
    // This listener throws when the deferred rewards are cleared. The error is logged, and the
    // grant must neither be lost nor repeated because of it.
    const auto counter = game.Get<economy::rewards::IRewardDeferredStorage>().Cleared.Subscribe(
        [](const auto&) { throw engine::StateError("a counter fails"); });
    game.ExpectError("a counter fails");
    game.TapOn("DailySpin/Free");
    Collect();
    EXPECT_EQ(Coins().Value(), 103);
}

TEST_F(WheelWindow, GivesThePrizeOfATurnThatIsSpentWhateverTheListenersThrow) {
    OpenRigged(3);
    // Here the failure comes when the free turn stops being available, so after the player has
    // paid with it. The prize is still owed.
    const auto listening = Spins(SpinPriceType::Free).IsSpinAvailableToken().Changed.Subscribe([](bool) {
        throw engine::StateError("a listener fails");
    });
    game.ExpectError("a listener fails");
    game.TapOn("DailySpin/Free");
    Collect();
    EXPECT_EQ(Coins().Value(), 103);
}

TEST_F(WheelWindow, GathersSpeedTicksAndSlowsDownWithoutAJerk) {
    OpenRigged(3);
    int ticks = 0;
    const auto ticking =
        game.Find("DailySpin")->Find<screens::wheel::DailySpinWindowView>()->OnSectorPassed.Subscribe([&] { ++ticks; });
    const auto& spinner = *game.Find("DailySpin/Spinner");
    game.TapOn("DailySpin/Free");
    std::vector<float> speeds; // degrees a frame, clockwise
    // Takes one sample a frame until the prize shows. The limit of 1000 samples ends the loop if
    // the wheel never stops.
    for (float before = 0; !ShowsPrize() && speeds.size() < 1000; game.Step()) {
        const float now = spinner.LocalRotation().ZDegrees();
        // The old angle minus the new one, so clockwise is positive, with the jump at the full
        // circle taken out.
        speeds.push_back(std::remainder(std::exchange(before, now) - now, 360.f));
        if (speeds.size() == 100) game.SavePicture("daily/wheel_turning");
    }
    EXPECT_LT(speeds.size(), 8 * 64u);
    EXPECT_GT(std::ranges::max(speeds), 10);
    EXPECT_GT(std::ranges::min(speeds), -1.5) << "it only settles back";
    const auto fastest = std::ranges::max_element(speeds);
    // From the fastest frame on no frame may gain more than a quarter of a degree on the one
    // before. The walk ends at the first frame that no longer turns clockwise; settling back is
    // bounded by the check above.
    for (auto speed = fastest; *speed > 0; ++speed) EXPECT_LE(speed[1], speed[0] + 0.25f) << speed - speeds.begin();
    // The sum of the speeds is the net turn, so there must be one tick for each 45 degrees: 1,935
    // degrees would make 43 ticks.
    EXPECT_EQ(ticks, std::lround(std::accumulate(speeds.begin(), speeds.end(), 0.f) / 45));
}

TEST_F(WheelWindow, OffersTheFreeTurnThenAdvertisementsThenOnlyGems) {
    OpenRigged(2);
    EXPECT_THAT(Shown(), ElementsAre("Free", "Ready", "Reminder", "Close"));
    game.TapOn("DailySpin/Free");
    // While the wheel turns nothing can be tapped, and Back does not close the window either.
    EXPECT_THAT(Shown(), ElementsAre());
    game.PressBack();
    EXPECT_FALSE(game.Get<screens::wheel::DailySpinWindowScenario>().IsReadyForModalScenarios());
    WaitForPrize();
    EXPECT_THAT(Shown(), ElementsAre("Award"));
    Collect();

    game.TapOn("DailySpin/ForAd");
    // An advertisement that is left early gives no turn, so both turns for advertisements are
    // still there below.
    game.TapOn("StandInPanel/Leave");
    game.Run(2);
    for (int turn = 0; turn < 2; ++turn) {
        EXPECT_THAT(Shown(), ElementsAre("ForAd", "ForGems", "Reminder", "Close"));
        game.TapOn("DailySpin/ForAd");
        ads::WatchAd(game);
        Collect();
    }
    // One free turn and two for advertisements, each worth 102; the advertisement that was left
    // paid nothing.
    EXPECT_EQ(Coins().Value(), 3 * 102);
    EXPECT_THAT(Shown(), ElementsAre("ForGems", "Next", "Reminder", "Close"));

    ComeBackAt(At("2026-06-02 05:58:29"));
    // 91 seconds remain until 06:00, so the text begins with 01m:3 even if a second passes before
    // it is read.
    EXPECT_THAT(game.TextOf("DailySpin/Next"), testing::StartsWith("Free spin in 01m:3"));
    ComeBackAt(At("2026-06-02 06:00:00"));
    EXPECT_THAT(Shown(), ElementsAre("Free", "Ready", "Reminder", "Close"));
    game.TapOn("DailySpin/Reminder");
    EXPECT_FALSE(Wheel().IsNotificationsEnabled());
    game.PressBack();
    EXPECT_EQ(game.TopWindow(), "");
}

TEST_F(WheelWindow, WithoutEnoughGemsTheShopOpensAndLeadsBackToTheWheel) {
    Turn(SpinPriceType::Free);
    // One gem less than the price of 8: the tap leads to the shop and takes nothing.
    Gems().SetValue(7, {});
    game.Open(ScenarioType::DailySpin);
    game.TapOn("DailySpin/ForGems");
    EXPECT_EQ(game.TopScenario(), "Shop");
    EXPECT_EQ(Gems().Value(), 7);

    Gems().SetValue(8, {});
    game.PressBack();
    game.TapOn("DailySpin/ForGems");
    // The gems are gone as soon as the button is tapped, before the prize shows.
    EXPECT_EQ(Gems().Value(), 0);
    WaitForPrize();
}

TEST_F(WheelWindow, AFreeTurnUnderTheLastPrizeTurnsEvenToTheSamePrize) {
    OpenRigged(5, 2);
    game.TapOn("DailySpin/Free");
    WaitForPrize();
    // The second free turn starts while the first award is still open. The same sector wins again,
    // so the wheel must make a real turn and not take its place for the finished result.
    game.TapOn("DailySpin/Free");
    EXPECT_FALSE(ShowsPrize());
    Collect();
    EXPECT_EQ(Coins().Value(), 2 * 105);
    EXPECT_FALSE(ShowsPrize());
}

TEST_F(WheelWindow, ADoubleTapOnCollectDoesNotReachTheReminderSwitchThatComesInItsPlace) {
    OpenRigged(5);
    game.TapOn("DailySpin/Free");
    WaitForPrize();
    // The place is read while the button is there, since the second tap has to land on the same
    // point after the button has gone.
    const engine::Vector2 collect = game.PlaceOf(*game.Find("DailySpin/Collect"));
    game.Tap(collect);
    game.Run(0.22f);
    game.Tap(collect);
    game.Run(1);
    EXPECT_FALSE(ShowsPrize());
    EXPECT_TRUE(Wheel().IsNotificationsEnabled());
}

TEST_F(WheelWindow, AKillAtAnyFrameOfATurnLeavesItPaidAndWonOnceOrNeither) {
    Turn(SpinPriceType::Free);
    // The frames around the payment and around the grant; with LONG_RUNS many between them, too.
    const auto kill_after = [&](int frames) {
        // Each run starts alike: gems for exactly one turn, no coins and no prize owed from the
        // run before.
        Gems().SetValue(8, {});
        Coins().SetValue(0, {});
        while (!Ungiven().UngivenRewards().empty()) Ungiven().CommitRewardTransaction("daily_spin");
        OpenRigged(4);
        // The click is raised directly instead of tapped, so the count of frames begins right at
        // it.
        game.Find("DailySpin/ForGems")->Get<engine::ui::Button>()->onClick.Raise();
        int lived = 0;
        // Ends after the given frames, or at the third frame with the prize on show. With 1000
        // frames it therefore returns the length of a whole turn.
        for (int after_grant = 0; lived < frames && after_grant < 3; ++lived, after_grant += ShowsPrize()) game.Step();
        game.Kill();
        game.Start();

        // After the restart the prize may already be in the purse or still be owed, depending on
        // the frame of the kill. The sum of both must be the same.
        int won = Coins().Value();
        for (const auto& owed : Ungiven().UngivenRewards()) won += owed.rewards.rewards.at(0).amount;
        // With no frame run, nothing has been paid: 8 gems and no prize. From the first frame on
        // the gems are gone and the prize of 104 is certain.
        EXPECT_EQ(std::pair(Gems().Value(), won), frames == 0 ? std::pair(8, 0) : std::pair(0, 104)) << frames;
        return lived;
    };
    const int whole_turn = kill_after(1000);
    EXPECT_EQ(Coins().Value(), 104);
    for (int frames = 0; frames < whole_turn; ++frames)
        if (frames < 3 || frames > whole_turn - 6 || frames % (LONG_RUNS ? 4 : 150) == 0) kill_after(frames);
}

TEST_F(WheelWindow, TheMenuHandsOutThePrizeOfATurnThatWasCutShort) {
    SkipPresent(game);
    OpenRigged(4);
    game.TapOn("DailySpin/Free");
    game.Run(1);
    game.Kill();
    game.Start();
    game.Open(ScenarioType::MainMenu, screens::MainMenuWindowScenarioModel{});
    // The prize comes through windows over the menu, so each one in the way is closed. Ten rounds
    // are the limit if the debt is never settled.
    for (int i = 0; i < 10 && Ungiven().HasAnyRewards(); ++i) {
        game.Run(2);
        if (game.TopScenario() != "MainMenu") game.PressBack();
    }
    EXPECT_EQ(Coins().Value(), 104);
    // The turn was spent before the kill, so the restart must not give it back in addition to the
    // prize.
    EXPECT_FALSE(HasFreeTurn());
}

TEST_F(WheelWindow, ThePrizeOfATurnThatWasCutShortDoesNotTakeTheNextOnesPlace) {
    // A debt under the same name that the wheel uses. The new turn must add its own prize to it,
    // so both the 5 gems and the 101 coins arrive.
    Ungiven().StartRewardTransaction(economy::rewards::RewardModel{"profile", "gems", 5}, {}, "daily_spin");
    OpenRigged(1);
    game.TapOn("DailySpin/Free");
    WaitForPrize();
    EXPECT_EQ(std::pair(Coins().Value(), Gems().Value()), std::pair(101, 5));
    EXPECT_FALSE(Ungiven().HasAnyRewards());
}

TEST_F(WheelWindow, OnlyTheRarestPrizeGlows) {
    // This one opens the packaged wheel and not a rigged one, as the weights there decide which
    // prize is the rarest.
    game.Open(ScenarioType::DailySpin);
    for (int sector = 0; sector < 8; ++sector)
        EXPECT_EQ(game.Sees("DailySpin/Sector" + std::to_string(sector) + "/Glow"), sector == 0) << sector;
}

// --- the daily puzzle ---

struct DailyPuzzleWindows : DailyPlayer {
    void ChooseLevel(const std::string& id) {
        Puzzle().SetMemento(FromJson(R"({"is_feature_available": true, "level_id": ")" + id + "\"}"));
    }
};

TEST_F(DailyPuzzleWindows, FromTheMenuToTheGemsAndOnToTheNextMorning) {
    game.Open(ScenarioType::MainMenu, screens::MainMenuWindowScenarioModel{});
    game.Run(1);
    while (game.TopScenario() != "MainMenu") game.PressBack();
    // Read after the windows over the menu are closed, so that gems from them are not taken for
    // the puzzle's reward.
    const int gems = Gems().Value();
    game.TapOn("MainMenu/DailySudoku");
    game.TapOn("DailySudokuStartLevel/Play");
    SolveLevel(game);
    game.TapOn("DailySudokuWinLevel/Collect");
    EXPECT_EQ(Gems().Value(), gems + 10);

    game.Run(2);
    while (game.TopScenario() != "MainMenu") game.PressBack();
    game.TapOn("MainMenu/DailySudoku");
    // The countdown runs to 06:00 the next morning, so 17h:5 fits a clock from just after 12:00 to
    // 12:10 and leaves time for solving the level.
    EXPECT_THAT(game.TextOf("DailySudokuWaiting/Timer"), testing::StartsWith("17h:5"));
    game.TapOn("DailySudokuWaiting/Reminder");
    EXPECT_FALSE(Puzzle().IsNotificationsEnabled());

    ComeBackAt(At("2026-06-02 05:59:58"));
    EXPECT_EQ(game.TopScenario(), "DailySudokuWaiting");
    // Four seconds lead past 06:00. The waiting window then closes by itself, and the menu offers
    // a new puzzle.
    game.Run(4);
    EXPECT_EQ(game.TopScenario(), "MainMenu");
    game.TapOn("MainMenu/DailySudoku");
    EXPECT_EQ(game.TopScenario(), "DailySudokuStartLevel");
}

TEST_F(DailyPuzzleWindows, TheRowsTellTheTimesOfTheStars) {
    auto& levels = game.Get<sudoku::level_data::GameLevelsDataProvider>();
    const auto ten_minutes = std::ranges::find_if(levels.game_levels_data, [&](const auto& entry) {
        const auto level = daily_sudoku::LoadLevelConfig(levels, entry.level_id);
        // The level loads over several frames, so the game has to run until it is there before its
        // time can be read.
        game.RunUntil([&] { return level.IsDone(); });
        return level.Result()->max_time == 600;
    });
    ASSERT_NE(ten_minutes, levels.game_levels_data.end());
    ChooseLevel(ten_minutes->level_id);
    game.Open(ScenarioType::DailySudokuStartLevel);
    // For a level of 600 seconds the limits are 300, 420 and 600 seconds, followed by the gems for
    // each.
    EXPECT_EQ(game.TextOf("ThreeStars"), "05m:00s 10");
    EXPECT_EQ(game.TextOf("TwoStars"), "07m:00s 7");
    EXPECT_EQ(game.TextOf("OneStar"), "10m:00s 5");
    game.PressBack();
    EXPECT_FALSE(game.ResultOf<screens::DailySudokuStartLevelWindowScenarioResult>()->launch_level_needed);
}

TEST_F(DailyPuzzleWindows, ALevelThatCanNotBeLoadedLeavesTheWindowWithoutRows) {
    // A level that loads is shown first, so rows left over from it would be noticed when the
    // broken one opens.
    game.Open(ScenarioType::DailySudokuStartLevel);
    EXPECT_TRUE(game.Sees("ThreeStars"));
    game.PressBack();
    game.Settle();

    ChooseLevel("gone");
    game.ExpectError("gone");
    game.Open(ScenarioType::DailySudokuStartLevel);
    EXPECT_FALSE(game.Sees("ThreeStars"));
    game.TapOn("DailySudokuStartLevel/Play");
    // Play still asks for the launch; without rows the window is not a dead end.
    EXPECT_TRUE(game.ResultOf<screens::DailySudokuStartLevelWindowScenarioResult>()->launch_level_needed);
}

} // namespace
} // namespace events
