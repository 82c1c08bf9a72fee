// The roads that a player has, and what the makers hear of each.
#include <gmock/gmock.h>

#include "engine/assets/assets.h"
#include "engine/device/device.h"
#include "game/economy/api/boosters.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/sound/api/sound_manager.h"
#include "stand_ins/collector/collector.h"
#include "stand_ins/collector/room.h"
#include "tests/game/customer.h"
#include "tests/game/played_level.h"

namespace game_analytics {
namespace {

using engine::device::Reachability;
using engine::device::SetReachability;
using stand_ins::collector::Collector;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::MatchesRegex;

struct PlayedRoads : testing::Test {
    // Every test starts with the present out of the way, so that it does not cover the windows
    // that are tapped.
    PlayedRoads() { SkipPresent(game); }
    // Looks through the log after each test, while the game still exists, so that a warning from
    // the analytics fails whichever test caused it.
    ~PlayedRoads() override {
        for (const engine::LogLine& line : game.log.Lines())
            if (line.channel == engine::LogChannel::Warning) EXPECT_NE(line.sender, "AnalyticsModule") << line.text;
    }

    // The events of these names that have arrived since the last call, each with the values of its keys:
    // "level_started: new / 1".
    using Asked = std::map<std::string, std::vector<std::string>>;
    std::vector<std::string> Told(const Asked& asked) {
        // Gives the events three seconds to reach the collector. Without them, late ones would
        // turn up in the next call.
        game.Run(3);
        const auto events = collector->Events();
        std::vector<std::string> told;
        // Moves the mark to the end and reads from where it stood. Events that were not asked for
        // are used up as well, so Told({}) throws away all that has arrived so far.
        for (const auto& event : std::span(events).subspan(std::exchange(taken, events.size()))) {
            if (!asked.contains(event.Name())) continue;
            engine::Dictionary parameters = event.Parameters();
            std::string values;
            // A key that the event lacks leaves no gap: with the second of three missing, the text
            // is "first / third".
            for (const std::string& key : asked.at(event.Name()))
                if (parameters.Has(key)) values += (values.empty() ? ": " : " / ") + parameters[key].As<std::string>();
            // An event that has none of the keys is not listed at all, even though its name was
            // asked for.
            if (!values.empty()) told.push_back(event.Name() + values);
        }
        return told;
    }

    void UseBooster(const std::string& name) {
        game.TapOn("Game/Boosters/" + name);
        WaitForBoard(game);
    }
    auto& Wallet() { return game.Get<game_foundation::user_data::IUserProfileDataProvider>(); }
    auto& Boosters() { return game.Get<economy::boosters::IBoosterStorageFacade>(); }
    // Unlocking also gives ten hints, which is the balance that the tests start from unless they
    // reset it.
    void UnlockHints() {
        game.Get<economy::boosters::IBoostersUnlockModuleFacade>().UnlockBooster(economy::boosters::BoosterType::Hint);
    }

    // It remembers across the starts of the game.
    std::shared_ptr<Collector> collector;
    // How many of the collector's events have been read. Like the collector it lives outside the
    // game, so a restart does not make old events new.
    std::size_t taken = 0;
    PlayedGame game{[this](engine::application::Application& program) {
        auto& assets = program.services.Get<engine::assets::Assets>();
        // Runs again at a restart and then hands over the same collector with all that it has
        // received. Both members used here have to be declared above the game.
        if (!collector) collector = std::make_shared<Collector>(stand_ins::collector::SharedSecret(assets));
        program.services.AddShared(collector);
    }};
};

TEST_F(PlayedRoads, FromTheFirstStartToTheFirstBooster) {
    const Asked progress{{"app_loaded", {"success"}},
                         {"UpdateAttributes", {"session_number", "level_number"}},
                         {"level_started", {"level_number", "status"}},
                         {"level_ended", {"level_number", "result"}},
                         {"first_win", {"level_number"}},
                         {"currency_changed", {"currency", "balance", "amount", "type"}}};
    // A new player is in session 1 at level 1.
    EXPECT_THAT(Told(progress), ElementsAre("app_loaded: True", "UpdateAttributes: 1 / 1"));

    game.TapOn("StartGame/Play");
    // Each win moves the player on, so the attributes that follow it already have the next level:
    // after level 1 they are "1 / 2".
    for (const int level : {1, 2, 3}) {
        SolveLevel(game);
        const std::string number = std::to_string(level);
        EXPECT_THAT(Told(progress),
                    ElementsAre("level_started: " + number + " / new", "level_ended: " + number + " / completed",
                                "first_win: " + number, "UpdateAttributes: 1 / " + std::to_string(level + 1)));
        game.TapOn("WinLevel/Next");
    }
    // After the third win the way leads through the window of level 4 and the unlocking of hints.
    // Their ten arrive before the level is reported as started.
    game.TapOn("StartLevel/Play");
    game.TapOn("BoosterUnlock/Continue");
    WaitForBoard(game);
    EXPECT_THAT(Told(progress),
                ElementsAre("currency_changed: Boost_hint / income / 10 / BoosterUnlock", "level_started: 4 / new"));

    game.Close();
    game.Start();
    // Level 4 was left unfinished by closing the game, which is not reported as its end. Only the
    // session number goes up.
    EXPECT_THAT(Told(progress), ElementsAre("app_loaded: True", "UpdateAttributes: 2 / 4"));
}

TEST_F(PlayedRoads, ALevelThatIsWonAgainIsNoFirstWin) {
    // Counted from zero, so this is the level that the map calls Level5.
    OpenLevel(game, 4);
    SolveLevel(game);
    game.TapOn("WinLevel/Next");
    // The next level's window opens by itself. It has to be there before the press, which is meant
    // to close it and uncover the map.
    game.RunUntil([&] { return game.Sees("StartLevel"); });
    game.PressBack();
    game.Run(1);
    game.TapOn("SagaMap/Level5");
    game.TapOn("StartLevel/Play");
    SolveLevel(game);
    // The second win adds another attempt and nothing else.
    EXPECT_THAT(Told({{"level_started", {"attempt_number"}}, {"first_win", {"attempt_number"}}}),
                ElementsAre("level_started: 1", "first_win: 1", "level_started: 2"));
}

TEST_F(PlayedRoads, TheMenuIsReportedBeforeThePopupThatItOpens) {
    OpenLevel(game, 4);
    SolveLevel(game);
    // Drops the scenarios passed on the way here, so that the list below begins with the win.
    Told({});
    game.TapOn("WinLevel/Next");
    game.Run(5);
    ASSERT_EQ(game.TopScenario(), "StartLevel");
    // The popup opens at once on top of the menu, yet the menu must have its own line, and the
    // popup must name it as the last scenario.
    EXPECT_THAT(Told({{"scenario_activated", {"last_scenario_type", "scenario_type"}}}),
                ElementsAre("scenario_activated: CampaignWinLevel / WinLevel", "scenario_activated: WinLevel / Game",
                            "scenario_activated: Game / MainMenu", "scenario_activated: MainMenu / StartLevel"));
}

TEST_F(PlayedRoads, BoostersMoreTimeALossAndLeaving) {
    const Asked spending{
        {"level_started", {"attempt_number", "status", "boost_balance", "coins_balance", "gems_balance"}},
        {"level_ended",
         {"result", "boost_used", "toggle_number", "step_back", "coins_balance_after", "gems_balance_after"}},
        {"currency_changed", {"currency", "balance_before", "balance_after"}},
        {"soft_purchase", {"currency", "currency_spent"}},
        {"coins_changed", {"coins"}}};
    using economy::boosters::BoosterType;
    UnlockHints();
    // Takes away the ten hints that came with the unlocking, so that exactly one is left after the
    // next line.
    Boosters().Reset(BoosterType::Hint, {});
    Boosters().Add(BoosterType::Hint, 1, {});
    // Without this the second hint would stop at a question instead of being bought.
    Boosters().ChangeDoNotAskBeforeBuyBooster(BoosterType::Hint);
    Wallet().Coins().SetValue(70, {});
    Wallet().Gems().SetValue(25, {});
    Told({});

    OpenLevel(game, 13);
    UseBooster("Hint");
    UseBooster("Hint");
    // The first hint uses up the one in store. The second costs 40 of the 70 coins, comes in as 0
    // / 1 and goes out as 1 / 0.
    EXPECT_THAT(Told(spending),
                ElementsAre("level_started: 1 / new / 1, 0, 0, 0, 0 / 70 / 25", "currency_changed: Boost_hint / 1 / 0",
                            "currency_changed: Coins / 70 / 30", "soft_purchase: Coins / 40", "coins_changed: 30",
                            "currency_changed: Boost_hint / 0 / 1", "currency_changed: Boost_hint / 1 / 0"));

    // Two numbers are entered as notes and one step is taken back, which the end of this attempt
    // tells as 2 / 1.
    game.TapOn("Game/Notes");
    for (const int cell : {UnsolvedCells(game).at(0), UnsolvedCells(game).at(1)})
        EnterNumber(game, cell, SolutionOf(game, cell));
    game.TapOn("Game/Undo");
    RunOutOfTime(game);
    game.TapOn("TimerExpired/TimeForGems");
    // More time costs 10 of the 25 gems. The level goes on, so neither an end nor a start is
    // reported.
    EXPECT_THAT(Told(spending), ElementsAre("currency_changed: Gems / 25 / 15", "soft_purchase: Gems / 10"));

    RunOutOfTime(game);
    game.PressBack();
    game.TapOn("LoseLevel/Restart");
    // The end sums up the attempt: two hints, two notes, one undo. The next one starts without
    // hints and with the 30 coins and 15 gems that are left.
    EXPECT_THAT(Told(spending), ElementsAre("level_ended: restart / 2, 0, 0, 0, 0 / 2 / 1 / 30 / 15",
                                            "level_started: 2 / restart / 0, 0, 0, 0, 0 / 30 / 15"));

    RunOutOfTime(game);
    // The first press turns down more time and leads to the lost level, the second leaves that.
    game.PressBack();
    game.PressBack();
    // The counters are back at zero, while the balances are carried over from the first attempt.
    EXPECT_THAT(Told(spending), ElementsAre("level_ended: quit / 0, 0, 0, 0, 0 / 0 / 0 / 30 / 15"));
}

TEST_F(PlayedRoads, ALevelGoesOnAfterAKillWithWhatWasCounted) {
    const Asked level{{"level_started", {"level_number", "status", "boost_balance"}},
                      {"level_ended", {"status", "result", "pause_used", "boost_used", "boost_balance_after"}},
                      {"currency_changed", {"currency", "balance_after"}}};
    UnlockHints();
    OpenLevel(game, 13);
    UseBooster("Hint");
    // What the level has counted must be stored before the kill, so the game is played on for a
    // while first.
    game.Run(11);
    EXPECT_THAT(Told(level),
                ElementsAre("currency_changed: Boost_hint / 10", "level_started: 14 / new / 10, 0, 0, 0, 0",
                            "currency_changed: Boost_hint / 9"));

    game.Kill();
    game.Start();
    game.TapOn("StartGame/Continue");
    WaitForBoard(game);
    game.TapOn("Game/Settings");
    game.TapOn("SettingsGame/Home");
    // The level keeps the balance of its first start, 10, though only 9 hints are left when it
    // goes on. With one used and 9 afterwards, the sums still agree.
    EXPECT_THAT(Told(level), ElementsAre("level_started: 14 / continue / 10, 0, 0, 0, 0",
                                         "level_ended: continue / quit / True / 1, 0, 0, 0, 0 / 9, 0, 0, 0, 0"));
}

// The raiser hears of the tap, and not of what becomes of it.
TEST_F(PlayedRoads, ATapThatSwitchesNothingIsNotReported) {
    OpenLevel(game, 13);
    auto& sound = game.Get<sound::ISoundManager>();
    std::vector<std::string> switched;
    // Taps without any pause in between and notes down only those after which the music has really
    // changed. It stops when the button is gone, or after 25 taps.
    const auto hammer = [&] {
        for (int tap = 0; tap < 25 && game.Sees("SettingsGame/Music"); ++tap) {
            const bool was_on = sound.IsMusicEnabled();
            game.Hold(game.PlaceOf(*game.Find("SettingsGame/Music")), 0);
            if (sound.IsMusicEnabled() != was_on)
                switched.push_back(was_on ? "setting_changed: off" : "setting_changed: on");
        }
    };
    game.TapOn("Game/Settings");
    game.RunUntil([&] { return game.Sees("SettingsGame/Music"); });
    hammer();
    // The second round hits the button while the window is on its way out, when a tap may no
    // longer do anything.
    game.PressBack();
    hammer();
    // Without a single switch the comparison below would hold for two empty lists.
    EXPECT_THAT(switched, testing::Not(IsEmpty()));
    EXPECT_EQ(Told({{"setting_changed", {"setting"}}}), switched);
}

TEST_F(PlayedRoads, WhatIsPlayedOfflineArrivesOnceWhenTheConnectionIsBack) {
    const Asked offline{{"connection_problem", {"current_connection_type"}},
                        {"level_ended", {"result"}},
                        {"playing_offline", {"duration_active"}}};
    // Throws away the events of the start, which came in while there was still a connection.
    Told({});
    SetReachability(Reachability::None);
    // Long enough for an offline period to begin before the level is played, so that the level
    // falls within it.
    game.Run(92);
    game.TapOn("StartGame/Play");
    SolveLevel(game);
    game.Run(20);
    // Still without a network, so both the events and the period have to outlive the restart.
    game.Close();
    game.Start();
    EXPECT_THAT(Told(offline), IsEmpty());

    SetReachability(Reachability::LocalNetwork);
    game.Run(10);
    // All three come in the order in which they were made, with the period last because it ends
    // only now. The pattern allows 25 to 35 seconds of play.
    EXPECT_THAT(Told(offline), ElementsAre("connection_problem: disconnected", "level_ended: completed",
                                           MatchesRegex("playing_offline: (2[5-9]|3[0-5])")));
    // What has been delivered must also be gone from the store, or this start would send it again.
    game.Close();
    game.Start();
    EXPECT_THAT(Told(offline), IsEmpty());
}

} // namespace
} // namespace game_analytics
