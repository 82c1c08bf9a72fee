/*
 * Checks what the menu does by itself when the player comes to it: which popups open, in which
 * order, and what becomes of followed links, failed windows and waiting rewards. A test first sets
 * up what is due, then enters the menu or comes back to it from another window, and reads the top
 * scenario after each answer. The order matters, since anything set up while the menu lies free
 * may only count at the next visit.
 */
#include "engine/device/device.h"
#include "game/app/api/choose_progress.h"
#include "game/app/api/deep_links.h"
#include "game/app/api/sessions.h"
#include "game/economy/api/one_time_reward.h"
#include "game/economy/api/ungiven_rewards.h"
#include "tests/game/screens/main_menu/menu_fixture.h"

namespace screens::main_menu {
namespace {

struct MenuPopups : MenuFixture {
    // The controller is fetched right after the link is raised and returned to the caller, who can
    // ask it later whether the link was handled.
    std::shared_ptr<app::deep_links::IDeepLinkController> Follow(const std::string& link) {
        game.Program().LinkOpened.Raise("roroviziver://" + link);
        return game.Get<app::deep_links::IDeepLinksFacade>().CurrentDeepLinkController();
    }
    // Any window, opened and closed.
    std::string ComeBack() {
        game.TapOn("MainMenu/Settings");
        return Answer();
    }
};

TEST_F(MenuPopups, ComeOneAfterAnotherEachOnce) {
    Win(6);
    SuggestUpdate();
    Enter({.play_next_level = true});
    EXPECT_EQ(game.TopScenario(), "ForceUpdate");
    EXPECT_EQ(Answer(), "StartLevel");
    EXPECT_EQ(Answer(), "OneTimeReward");
    EXPECT_EQ(Answer(), "MainMenu");
    // Nothing is left to show, so another return brings none of the three back.
    EXPECT_EQ(ComeBack(), "MainMenu");
}

TEST_F(MenuPopups, APopupThatFailsToOpenIsTriedAgainAtTheNextVisit) {
    Win(3);
    game.Get<Friends>().is_reminder_due = true;
    game.ExpectError(stumbled);
    game.ExpectError("did not open");
    auto& windows = game.Get<FailingWindows>();
    int tries = 0;
    // The menu itself may open; every other window is counted and fails, since the raised counter
    // is never zero.
    windows.fails = [&](const std::string& window) { return window != "MainMenu" && ++tries; };
    // The window fails once immediately and once after a short delay, as the menu has to cope with
    // both.
    for (const float seconds : {0.f, 0.1f}) {
        windows.seconds_to_fail = seconds;
        tries = 0;
        Enter();
        // Exactly one try means that the failed popup is not attempted again in a loop during the
        // same visit.
        EXPECT_EQ(tries, 1) << seconds;
        EXPECT_EQ(game.TopScenario(), "MainMenu");
    }
    windows.fails = nullptr;
    // Coming back from a window is not yet a new visit for the failed popup. Only entering the
    // menu anew tries it again.
    EXPECT_EQ(ComeBack(), "MainMenu");
    Enter();
    EXPECT_EQ(game.TopScenario(), "FacebookConnectionRemind");
}

TEST_F(MenuPopups, APopupThatEndsAtOnceDoesNotKeepTheOthersAway) {
    Win(6);
    game.Get<Friends>().is_reminder_due = true;
    int starts = 0;
    // Its window is never seen.
    game.Get<FailingWindows>().fails = [&](const std::string&) {
        // Other scenarios open normally. The reward is completed from within its own opening,
        // which is then reported as failed, so it ends before its window is there.
        if (Navigation().CurrentScenario()->ScenarioToken() != "OneTimeReward") return false;
        ++starts;
        Navigation().CompleteCurrentScenario(nullptr);
        return true;
    };
    game.ExpectError(stumbled);
    Enter();
    // The reward must not be started again, and the reminder behind it must still get its turn.
    EXPECT_EQ(starts, 1);
    EXPECT_EQ(game.TopScenario(), "FacebookConnectionRemind");
}

TEST_F(MenuPopups, TheMenuStaysWhenAFeatureThrows) {
    Win(3);
    // The question about the reminder now throws in the middle of the menu's search for popups.
    game.Get<Friends>().is_broken = true;
    game.ExpectError(stumbled);
    Enter();
    game.TapOn("MainMenu/Play");
    EXPECT_EQ(game.TopScenario(), "StartLevel");
}

TEST_F(MenuPopups, ThereIsNoNextLevelBeforeTheFirstWin) {
    Enter({.play_next_level = true});
    EXPECT_EQ(game.TopScenario(), "MainMenu");
}

TEST_F(MenuPopups, ALinkCountsAsHandledWhenItsWindowOpensOrNeverCan) {
    Win(3);
    Enter();
    // After three wins the puzzle and the offers can not be opened, so their links are dropped and
    // count as handled. The link to the map stays unhandled even after a return to the menu.
    for (const auto [link, is_dropped] :
         {std::pair("daily_sudoku", true), {"offer", true}, {"offer?id=starter", true}, {"saga_map", false}}) {
        const auto followed = Follow(link);
        EXPECT_EQ(ComeBack(), "MainMenu") << link;
        EXPECT_EQ(followed->IsHandled(), is_dropped) << link;
    }
    OpenDailyPuzzle();
    game.TapOn("MainMenu/Settings");
    // The link arrives while the settings cover the menu, so it has to wait. The update goes
    // first, and the link counts as handled only when its own window opens.
    const auto daily = Follow("daily_sudoku");
    SuggestUpdate();
    EXPECT_EQ(Answer(), "ForceUpdate");
    EXPECT_FALSE(daily->IsHandled());
    EXPECT_EQ(Answer(), "DailySudokuStartLevel");
    EXPECT_TRUE(daily->IsHandled());
}

TEST_F(MenuPopups, ALinkThatIsOpenedWhileTheMenuLiesFreeLeadsThereAtOnce) {
    Win(3);
    Enter();
    OpenDailyPuzzle();
    Follow("daily_sudoku");
    EXPECT_EQ(game.TopScenario(), "DailySudokuStartLevel");
    EXPECT_EQ(Answer(), "MainMenu");
}

TEST_F(MenuPopups, ALinkToTheDailyPuzzleDoesNotOpenItsWindowASecondTime) {
    Win(3);
    Enter();
    OpenDailyPuzzle();
    for (const bool is_played : {false, true}) {
        if (is_played) game.Get<events::daily_sudoku::IDailySudokuFacade>().LaunchLevel();
        Follow("daily_sudoku");
        ASSERT_EQ(game.TopScenario(), is_played ? "DailySudokuWaiting" : "DailySudokuStartLevel");
        // The second link arrives with the window already open. A single answer leads back to the
        // menu, so no second window was waiting.
        Follow("daily_sudoku");
        EXPECT_EQ(Answer(), "MainMenu");
    }
}

TEST_F(MenuPopups, TheFriendsWindowOpensOnceAfterTheReminderToLogIn) {
    Win(3);
    auto& friends = game.Get<Friends>();
    // An invitation alone does not open the friends window; the gift set further down does, but
    // only after the reminder.
    friends.message = social::facebook::MessageType::Invite;
    Enter();
    ASSERT_EQ(game.TopScenario(), "MainMenu");
    friends.message = social::facebook::MessageType::Gift;
    friends.is_reminder_due = true;
    EXPECT_EQ(ComeBack(), "FacebookConnectionRemind");
    friends.is_reminder_due = false;
    EXPECT_EQ(Answer(), "FacebookGiftsAndInvite");
    EXPECT_EQ(Answer(), "MainMenu");
}

TEST_F(MenuPopups, AReviewIsAskedForOnlyWithANetwork) {
    Win(30);
    for (int more = 0; more < 2; ++more) game.Get<app::sessions::ISessionNumberStorage>().IncSessionNumber();
    engine::device::SetReachability(engine::device::Reachability::None);
    Enter();
    EXPECT_EQ(game.TopScenario(), "OneTimeReward");
    // This lifts the override before the reward window is answered, because the menu looks for the
    // next popup right after that. The review then still comes in the same visit.
    engine::device::SetReachability(std::nullopt);
    EXPECT_EQ(Answer(), "AppReview");
}

TEST_F(MenuPopups, GiftsForInvitationsAndTheChoiceOfProgressNeedNoWindow) {
    auto& ungiven = game.Get<economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade>();
    auto& coins = game.Get<game_foundation::user_data::IUserProfileDataProvider>().Coins();
    const int before = coins.Value();
    for (const char* transaction : {"FacebookInvite", "daily_spin", "FacebookInvite"})
        ungiven.StartRewardTransaction(economy::rewards::RewardModel{"", "profile.coins", 10}, {}, transaction);
    // The suggested update lies over the menu during the checks, so they see the state before the
    // rewards window has opened.
    SuggestUpdate();
    Enter();
    // Only the two invitations are paid out at once, 10 coins each. The reward of the daily spin
    // remains as the one ungiven and gets its window after the update.
    EXPECT_EQ(game.TextOf("MainMenu/Coins"), engine::ToText(before + 20));
    EXPECT_TRUE(game.Get<app::choose_progress::IChooseProgressModuleFacade>().IsAuto());
    EXPECT_EQ(ungiven.UngivenRewards().size(), 1u);
    EXPECT_EQ(Answer(), "Rewards");
}

} // namespace
} // namespace screens::main_menu
