/*
 * Opens windows that interrupt play, namely the lost connection, the update notice and two error
 * notices, each in a fresh game. The tests steer what the windows depend on: the clock, the
 * version limits and a counting help desk put in place of the service. They then check which
 * buttons are offered, which answer is left behind and whether the window stays on top.
 */
#include <gtest/gtest.h>

#include "game/ads/api/support_center.h"
#include "game/app/config/force_update_manager.h"
#include "game/screens/api/connection_lost.h"
#include "library/shader_effects/fills/sector_fill.h"
#include "tests/game/played_game.h"

namespace screens::system {
namespace {

using window_layer::ScenarioType;
using State = ConnectionLostStateType;
using Need = ConnectionLostWindowType;
using Answer = ConnectionLostWindowResultType;

TEST(ConnectionLostWindow, RetryComesAfterFiveSecondsOfTheClock) {
    PlayedGame game;
    game.Open(ScenarioType::ConnectionLost, ConnectionLostWindowScenarioModel{State::WithRetry, Need::Advertisement});
    game.Run(1);
    EXPECT_TRUE(game.TextOf("ConnectionLost/Text").starts_with("Videos"));
    // One of the five seconds has passed, so four are left.
    EXPECT_EQ(game.TextOf("ConnectionLost/Countdown"), "Retry in 4");
    EXPECT_NEAR(game.Find("ConnectionLost/Ring")->Get<shader_effects::SectorFillAmount>()->RadialFillAmount(), 0.7,
                0.1);
    game.SavePicture("notices/connection_lost");
    // The countdown is not a button: tapping it must neither close the window nor leave an answer.
    game.TapOn("ConnectionLost/Countdown");
    EXPECT_EQ(game.TopWindow(), "ConnectionLost");

    // With the clock set back a year, the wait must start again at five seconds instead of growing
    // by the year.
    game.SetTime(engine::Clock::UtcNow() - engine::TimeSpan::Days(365));
    game.Run(0.1f);
    EXPECT_EQ(game.TextOf("ConnectionLost/Countdown"), "Retry in 5");
    // Ten seconds away exceed the five of the wait, so a single step after the return is enough to
    // replace the countdown with the Retry button.
    game.LeaveFor(engine::TimeSpan::Seconds(10));
    game.Step();
    EXPECT_FALSE(game.Sees("ConnectionLost/Countdown"));
    game.TapOn("ConnectionLost/Retry");
    EXPECT_EQ(game.ResultOf<ConnectionLostWindowScenarioResult>()->type, Answer::Retry);

    // Without the retry state there is no countdown to wait for: Ok is there at once and answers
    // `Default`.
    game.Open(ScenarioType::ConnectionLost, ConnectionLostWindowScenarioModel{State::Default, Need::Purchase});
    EXPECT_TRUE(game.TextOf("ConnectionLost/Text").starts_with("Buying"));
    EXPECT_FALSE(game.Sees("ConnectionLost/WithRetry"));
    game.TapOn("ConnectionLost/Ok");
    EXPECT_EQ(game.ResultOf<ConnectionLostWindowScenarioResult>()->type, Answer::Default);
}

TEST(ForceUpdateWindow, OnlyASuggestionCanBeClosed) {
    using namespace app::force_update;
    PlayedGame game;
    auto& updates = game.Get<ForceUpdateManager>();
    // The game counts as version 100 and 101 is recommended. A minimum of 100 is met, so the
    // window only suggests the update; a minimum of 101 is not met, so it insists.
    const auto demand = [&](int supported) {
        // Assigned in place, so the limits of the previous call are gone while the reference held
        // by the test still points to the manager the game uses.
        updates = {};
        updates.Initialize(
            {.platforms_data = {{.platform_id = "googleplay",
                                 .application_url = "https://store.invalid/grove",
                                 .min_supported_version = supported,
                                 .min_recommended_version = 101}},
             .force_update_description = {.id = "", .localization_text_key = "Update/Forced"},
             .recommended_update_description = {.id = "", .localization_text_key = "Update/Recommended"}},
            100);
        game.Open(ScenarioType::ForceUpdate);
    };
    demand(100);
    EXPECT_TRUE(game.TextOf("ForceUpdate/Text").starts_with("There is a new version"));
    // A mere suggestion does not count as a state of its own: the manager still reports `UpToDate`
    // while the window is shown.
    EXPECT_EQ(updates.ForceUpdateState(), ForceUpdateStates::UpToDate);
    game.SavePicture("notices/update");
    game.TapOn("ForceUpdate/Close");
    EXPECT_EQ(game.TopWindow(), "");

    demand(101);
    EXPECT_TRUE(game.TextOf("ForceUpdate/Text").starts_with("This version"));
    EXPECT_FALSE(game.Sees("ForceUpdate/Close"));
    // Neither Back nor a visit to the store page may remove the forced window, so it is checked on
    // top after both.
    game.PressBack();
    game.TapOn("ForceUpdate/Update");
    EXPECT_EQ(game.TextOf("StandInPanel/Row0"), "https://store.invalid/grove");
    EXPECT_EQ(game.TopWindow(), "ForceUpdate");
}

TEST(Notices, TheHelpDeskOpensAndTheWindowStays) {
    // Counts the calls instead of opening a conversation. It is registered under the interface for
    // the game, and the test reads it back by its own type.
    struct HelpDesk final : ads::support_center::ISupportCenterManager {
        void ShowConversation() override { ++calls; }
        int calls = 0;
    };
    PlayedGame game([](auto& application) {
        application.services.template Add<HelpDesk>().template As<ads::support_center::ISupportCenterManager>();
    });
    for (const auto type : {ScenarioType::ServerConnectionProblems, ScenarioType::LoadBundlesError}) {
        game.Open(type);
        game.SavePicture("notices/" + engine::ToText(type));
        game.TapOn("Panel/Support");
        // Reads the counter and sets it to zero in one go, so the second window is also expected
        // to make exactly one call.
        EXPECT_EQ(std::exchange(game.Get<HelpDesk>().calls, 0), 1);
        EXPECT_EQ(game.TopWindow(), engine::ToText(type));
        game.PressBack();
        EXPECT_EQ(game.TopWindow(), "");
    }
}

} // namespace
} // namespace screens::system
