// One device and two people with accounts of their own. The first has played here when the second logs in.
#include "engine/data/json.h"
#include "engine/device/device.h"
#include "game/economy/api/deferred_rewards.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/social/api/facebook.h"
#include "game/sudoku/api/campaign.h"
#include "stand_ins/backend/backend.h"
#include "tests/game/customer.h"
#include "tests/game/full_disk.h"
#include "tests/game/logged_in.h"
#include "tests/game/played_level.h"
#include "tests/game/power_supply.h"

namespace social::facebook {
namespace {

using engine::Dictionary;
using engine::device::Reachability;
using stand_ins::backend::Fault;
using stand_ins::people::Dialogs;
using stand_ins::people::SocialNetwork;

constexpr int first_login_gems = 25, gift_coins = 10;

// The constructor leaves the same state for each test. Otto has won five levels, which are on the
// device and at the backend, and he has logged out. The network's account then passes to Mara,
// whose profile at the backend has 30 levels. Since his count and hers differ, Levels() tells
// whose profile is on the device, and LevelsOf() tells what the backend holds for either of them.
class NextPlayer : public testing::Test {
protected:
    NextPlayer() {
        // The account must have its owner before the login, because the backend finds the person
        // by the token that the login brings.
        Become("otto", "{}");
        LogIn(game);
        Win(5);
        // Time for the five levels to reach the backend while he is still logged in. Tests that
        // refuse later writes count on finding 5 there.
        game.Run(20);
        Facebook().Logout();
        game.Run(10);
        Become("mara", R"({"CampaignGameModeFacade": {"completed_levels_count": 30}})");
    }
    // The setting belongs to the process and not to the fixture. A test that stops at a failed
    // ASSERT while the device is offline would otherwise leave the next tests without a
    // connection.
    ~NextPlayer() { engine::device::SetReachability(std::nullopt); }

    // Services are looked up at each call and not kept, because tests kill and start the game
    // between two calls.
    IFacebookWrapperManager& Facebook() { return game.Get<IFacebookWrapperManager>(); }
    auto& Network() { return game.Get<SocialNetwork>(); }
    auto& Backend() { return *backend_; }
    int Gems() { return game.Get<game_foundation::user_data::IUserProfileDataProvider>().Gems().Value(); }
    int Coins() { return game.Get<game_foundation::user_data::IUserProfileDataProvider>().Coins().Value(); }
    // The index equals the number of levels won, so that Win(1) after the constructor makes it 6.
    int Levels() { return game.Get<sudoku::campaign::ICampaignGameModeFacade>().MaxLevelIndex(); }
    LoginStatus State() { return Facebook().LoginState().Value(); }
    void Win(int levels) {
        while (levels-- > 0) game.Get<sudoku::campaign::ICampaignGameModeFacade>().CompleteCurrentLevel(500, 2, 60);
    }

    // The network's account belongs to this person from now on. The document is what the backend has of him, unless it
    // knows him already.
    void Become(const std::string& person, const char* document) {
        auto& state = Backend().GetState();
        // The key depends only on the network's token, so the account has one owner at a time, and
        // a later call takes it from the one before.
        state.Change("accounts")["facebook:" + stand_ins::backend::Fingerprint(SocialNetwork::Token())] = person;
        engine::Value& profile = state.Change("profiles")[person];
        // A known person keeps what the backend has. Become("mara", "{}") in a test below
        // therefore still means 30 levels, while the same call for Teo makes an empty profile. The
        // foreign token marks the document as written elsewhere.
        if (profile.IsNull())
            profile = Dictionary{{"document", engine::ReadJson(document)}, {"token", "of another device"}};
    }
    // Of what the backend has.
    int LevelsOf(const std::string& person) {
        const engine::Value profile = Backend().GetState().Find("profiles", person);
        return int(
            profile.Member("document").Member("CampaignGameModeFacade").Member("completed_levels_count").ToInt64());
    }
    // Only the writes of progress fail. Sign-ins are still answered, so a login gets as far as
    // waiting for the last player's progress. SetTrouble({}) ends this.
    void RefuseProgress() { Backend().SetTrouble({.fault = Fault::Absent, .only = "in.profile_game_data"}); }
    // Only starts the login and returns without waiting, so callers must run the game on. It needs
    // the start window in view, and the given requests replace those that were waiting.
    void BeginLogin(std::vector<SocialNetwork::Waiting> requests = {}) {
        Network().behaviour.dialogs = Dialogs::Confirm;
        Network().SetRequests(std::move(requests));
        game.TapOn("StartGame/Connect");
    }
    void BeginOnANewDevice() {
        RestoreDisk(game, {});
        // The backend must forget the device too, or it might know the emptied one again. Accounts
        // and profiles stay, so Otto's 5 and Mara's 30 levels are still there.
        Backend().GetState().Change("devices") = Dictionary();
        game.Start();
    }
    // A level of which two cells are left.
    void LeaveInTheMiddleOfALevel() {
        SolveLevel(game, 2);
        // Only a new start leads to the start window, where the button for going on with the
        // puzzle is checked.
        game.Close();
        game.Start();
        game.Run(1);
        // A failed ASSERT returns from this helper alone, which is why it has to be void.
        ASSERT_TRUE(game.Sees("StartGame/Continue"));
    }
    void LogInOnStartWindow() {
        BeginLogin();
        ASSERT_TRUE(game.RunUntil([&] { return game.Sees("FacebookConnectionResult/LoggedIn"); }));
        // The result window lies over the start window, whose buttons the callers look at next.
        game.TapOn("FacebookConnectionResult/Ok");
        game.Run(10);
    }
    void Restart() {
        // A second for pending work before the program ends without the orderly Close.
        game.Run(1);
        game.Kill();
        game.Start();
    }

private:
    // It outlives the starts of the program.
    const std::shared_ptr<stand_ins::backend::Backend> backend_ = std::make_shared<stand_ins::backend::Backend>();

protected:
    // Each start registers the same backend, so what it has stored and the trouble set on it
    // survive a kill. The member must stay below backend_, because members are built in the order
    // of declaration and the function uses backend_.
    PlayedGame game{
        [this](engine::application::Application& application) { application.services.AddShared(backend_); }};
};

TEST_F(NextPlayer, ComesOnlyWhenTheServerHasAllOfTheLastOnesProgress) {
    // Refused before the levels are won, so the ten exist only on the device: 15 there, 5 at the
    // backend.
    RefuseProgress();
    Win(10);
    game.Run(20);
    ASSERT_EQ(LevelsOf("otto"), 5);
    BeginLogin({{"1", "teo", "Gift"}});
    game.Run(20);
    EXPECT_EQ(game.TopWindow(), "FacebookConnectionProgress");
    EXPECT_EQ(State(), LoginStatus::Process);
    // Her gift stays hidden as long as the profile on the device is his.
    EXPECT_FALSE(Facebook().HasMessages(MessageType::Gift));

    Backend().SetTrouble({});
    ASSERT_TRUE(game.RunUntil([&] { return State() == LoginStatus::Logged; }, 60));
    EXPECT_EQ(Levels(), 30);
    // His 5 and 10 levels arrived before her 30 took their place on the device.
    EXPECT_EQ(LevelsOf("otto"), 15);
    ASSERT_TRUE(game.RunUntil([&] { return game.Sees("FacebookConnectionResult/LoggedIn"); }));
    EXPECT_TRUE(Facebook().HasMessages(MessageType::Gift));
    // Her first login is recorded, and pays, in her own profile.
    EXPECT_TRUE(Facebook().IsLoggedIn());
    EXPECT_EQ(Gems(), first_login_gems);
}

TEST_F(NextPlayer, DoesNotWaitForThePausesOfWritesThatHaveLongFailed) {
    RefuseProgress();
    Win(10);
    // Ten minutes of refusals bring the saving into its pauses between attempts. The 20 seconds
    // allowed below are kept only if the login does not sit out such a pause.
    game.Run(600);
    Backend().SetTrouble({});
    BeginLogin();
    ASSERT_TRUE(game.RunUntil([&] { return State() == LoginStatus::Logged; }, 20));
    EXPECT_EQ(LevelsOf("otto"), 15);
}

// Two devices may write at the same moment, each after the server has told it that nobody else has.
TEST_F(NextPlayer, ComesOnlyAfterTheServersProfileWasCheckedOnceMore) {
    Win(10);
    game.Run(20);
    ASSERT_EQ(LevelsOf("otto"), 15);
    // The other device's write is put straight into the backend's state: 6 levels under a foreign
    // token, though this device has just stored 15. If the login relied on that earlier success,
    // Otto would be left with 6.
    Backend().GetState().Change("profiles")["otto"] =
        Dictionary{{"document", engine::ReadJson(R"({"CampaignGameModeFacade": {"completed_levels_count": 6}})")},
                   {"token", "of another device"}};
    BeginLogin();
    ASSERT_TRUE(game.RunUntil([&] { return State() == LoginStatus::Logged; }, 60));
    EXPECT_EQ(Levels(), 30);
    EXPECT_EQ(LevelsOf("otto"), 15);
}

TEST_F(NextPlayer, IsSentAwayAfterAMinuteAndTheLastOneKeepsEverything) {
    RefuseProgress();
    Win(10);
    const int gems = Gems();
    BeginLogin();
    // The limit is one minute: after 55 seconds she still waits, after 65 she has been sent away.
    game.Run(55);
    EXPECT_EQ(State(), LoginStatus::Process);
    game.Run(10);
    ASSERT_TRUE(game.Sees("FacebookConnectionResult/LastPlayerUnfinished"));
    EXPECT_FALSE(game.Sees("FacebookConnectionResult/Failed") || game.Sees("FacebookConnectionResult/LoggedIn"));
    game.SavePicture("friends/last_player_unfinished");
    game.TapOn("FacebookConnectionResult/Ok");
    EXPECT_EQ(State(), LoginStatus::Available);
    // The network's session has to end as well, or the restart below could restore her login.
    EXPECT_FALSE(Network().IsLoggedIn());
    EXPECT_TRUE(game.Sees("StartGame/Connect"));

    Restart();
    game.Run(3);
    EXPECT_EQ(State(), LoginStatus::Available);
    EXPECT_EQ(Levels(), 15);
    EXPECT_EQ(Gems(), gems);
    Backend().SetTrouble({});
    // His progress goes on being saved with nobody logged in, so her second attempt finds nothing
    // left to wait for.
    game.Run(20);
    EXPECT_EQ(LevelsOf("otto"), 15);
    EXPECT_EQ(LevelsOf("mara"), 30);

    BeginLogin();
    ASSERT_TRUE(game.RunUntil([&] { return game.Sees("FacebookConnectionResult/LoggedIn"); }));
    EXPECT_EQ(Levels(), 30);
}

// Else he would play on, and lose that when the next player's progress comes.
TEST_F(NextPlayer, IsNotLetInOnceTheWaitingWindowWasClosed) {
    RefuseProgress();
    Win(1);
    BeginLogin();
    game.Run(10);
    game.TapOn("FacebookConnectionProgress/Close");
    ASSERT_TRUE(game.RunUntil([&] { return game.Sees("FacebookConnectionResult/Failed"); }));
    Backend().SetTrouble({});
    // Long enough for a login that was merely delayed to finish. Levels() would then be 30 and not
    // his 5 + 1.
    game.Run(60);
    EXPECT_EQ(State(), LoginStatus::Available);
    EXPECT_FALSE(Network().IsLoggedIn());
    EXPECT_EQ(Levels(), 6);
}

TEST_F(NextPlayer, IsNotLetInOnceTheWindowWasClosedThoughASignInWasRunning) {
    // The constructor's login has been counted already, so only a rise above this number shows
    // that the new sign-in is on its way. The backend counts a call even if it leaves it
    // unanswered.
    const int sign_ins = Backend().Count("in.facebook_authorization");
    Backend().SetTrouble({.fault = Fault::Silent, .only = "in.facebook_authorization"});
    BeginLogin();
    ASSERT_TRUE(game.RunUntil([&] { return Backend().Count("in.facebook_authorization") > sign_ins; }, 60));
    game.TapOn("FacebookConnectionProgress/Close");
    ASSERT_TRUE(game.RunUntil([&] { return game.Sees("FacebookConnectionResult/Failed"); }));
    // A level won after the closing shows whether a late answer still replaces his profile: 6 if
    // not, 30 if so.
    Win(1);
    game.Run(20);
    Backend().SetTrouble({});
    game.Run(60);
    EXPECT_EQ(State(), LoginStatus::Available);
    EXPECT_FALSE(Network().IsLoggedIn());
    EXPECT_EQ(Levels(), 6);
}

TEST_F(NextPlayer, IsLetInWhenSheTapsAgainAfterClosingTheWindow) {
    const int sign_ins = Backend().Count("in.facebook_authorization");
    Backend().SetTrouble({.fault = Fault::Silent, .only = "in.facebook_authorization"});
    BeginLogin();
    ASSERT_TRUE(game.RunUntil([&] { return Backend().Count("in.facebook_authorization") > sign_ins; }, 60));
    game.TapOn("FacebookConnectionProgress/Close");
    game.TapOn("FacebookConnectionResult/Ok");
    // The new tap comes while the first sign-in is still unanswered. Giving up the first login
    // must not give up this one too.
    game.TapOn("StartGame/Connect");
    game.Run(20);
    Backend().SetTrouble({});
    ASSERT_TRUE(game.RunUntil([&] { return game.Sees("FacebookConnectionResult/LoggedIn"); }, 40));
    EXPECT_EQ(Levels(), 30);
}

TEST_F(NextPlayer, ComesAlsoWhenTheGameWasKilledInTheMiddleOfTheChange) {
    RefuseProgress();
    Win(10);
    BeginLogin({{"1", "teo", "Gift"}});
    game.Run(10);

    // The login is restored, but the profile is still the last player's, who can play on for as long as he likes.
    Restart();
    // Longer than the minute after which a waiting login is sent away. A restored login has no
    // such limit.
    game.Run(90);
    EXPECT_EQ(State(), LoginStatus::Logged);
    EXPECT_FALSE(Facebook().HasMessages(MessageType::Gift));
    Win(1);
    Restart();
    game.Run(3);
    EXPECT_EQ(Levels(), 16);

    Backend().SetTrouble({});
    ASSERT_TRUE(game.RunUntil([&] { return Levels() == 30; }, 60));
    // 5 from the constructor, 10 before the kill and 1 after it: what he wins under her restored
    // login is still his.
    EXPECT_EQ(LevelsOf("otto"), 16);
    ASSERT_TRUE(game.RunUntil([&] { return Facebook().HasMessages(MessageType::Gift); }));
    Facebook().AcceptGift("1");
    // Gift and first login are paid into the profile that came with her, which began without gems
    // or coins.
    EXPECT_EQ(Gems(), first_login_gems);
    EXPECT_EQ(Coins(), gift_coins);
}

TEST_F(NextPlayer, LeavesTheLastOneWhatWasPlayedBeforeHerProfileCame) {
    const int sign_ins = Backend().Count("in.facebook_authorization");
    BeginLogin();
    ASSERT_TRUE(game.RunUntil([&] { return Backend().Count("in.facebook_authorization") > sign_ins; }, 60));
    // Killed after the sign-in was sent but before her profile came, so the next start cannot tell
    // from the backend's answer whose turn it is.
    game.Kill();
    engine::device::SetReachability(Reachability::None);
    game.Start();
    Win(2);
    game.Run(10);
    // Won offline on his profile, 5 + 2. Her 30 must replace these on the device without their
    // being lost or counted as hers.
    ASSERT_EQ(Levels(), 7);
    engine::device::SetReachability(std::nullopt);
    ASSERT_TRUE(game.RunUntil([&] { return Levels() == 30; }, 60));

    game.Run(10);
    Facebook().Logout();
    Become("otto", "{}");
    BeginLogin();
    ASSERT_TRUE(game.RunUntil([&] { return State() == LoginStatus::Logged; }, 60));
    EXPECT_EQ(Levels(), 7);
    game.Run(10);
    EXPECT_EQ(LevelsOf("otto"), 7);
    EXPECT_EQ(LevelsOf("mara"), 30);
}

TEST_F(NextPlayer, StartsAtTheFirstLevelWhenSheIsNewToTheGame) {
    // The backend no longer knows whom the token belongs to. Otto's user has a different Facebook
    // account, so this one cannot be taken for his.
    Backend().GetState().Change("accounts") = Dictionary();
    Backend().GetState().Change("users")["otto"] = Dictionary{{"facebook", "his own account"}};
    BeginLogin();
    ASSERT_TRUE(game.RunUntil([&] { return game.Sees("FacebookConnectionResult/LoggedIn"); }));
    EXPECT_EQ(std::pair(Levels(), Gems()), std::pair(0, first_login_gems));
    Win(1);
    game.Run(20);
    EXPECT_EQ(LevelsOf("otto"), 5);
    Restart();
    game.Run(20);
    EXPECT_EQ(Levels(), 1);
}

TEST_F(NextPlayer, MayBeTheLastOneAgain) {
    Win(2);
    Become("otto", "{}");
    const int gems = Gems();
    BeginLogin();
    ASSERT_TRUE(game.RunUntil([&] { return game.Sees("FacebookConnectionResult/LoggedIn"); }));
    EXPECT_EQ(Levels(), 7);
    // His first login was paid in the constructor, and logging in again pays nothing.
    EXPECT_EQ(Gems(), gems);

    // At a start the login is his at once, and the backend hears of it when it can.
    game.ExpectError("There is no connection");
    engine::device::SetReachability(Reachability::None);
    Win(1);
    Restart();
    game.Run(90);
    EXPECT_EQ(State(), LoginStatus::Logged);
    EXPECT_EQ(Levels(), 8);
    // Counted while still offline, so the rise can only come from the sign-in made up for after
    // the connection returns.
    const int sign_ins = Backend().Count("in.facebook_authorization");
    engine::device::SetReachability(std::nullopt);
    ASSERT_TRUE(game.RunUntil([&] { return Backend().Count("in.facebook_authorization") > sign_ins; }, 90));
    EXPECT_EQ(LevelsOf("otto"), 8);
}

TEST_F(NextPlayer, FindsNoPuzzleOfTheLastOneWhoGoesOnWithItLater) {
    // Five levels are won, so index 5 is the next one.
    OpenLevel(game, 5);
    LeaveInTheMiddleOfALevel();
    LogInOnStartWindow();
    EXPECT_FALSE(game.Sees("StartGame/Continue"));
    game.SavePicture("start/next_player");
    SkipPresent(game);
    Restart();
    EXPECT_FALSE(game.Sees("StartGame/Continue"));
    game.TapOn("StartGame/Play");
    game.Run(1);
    EXPECT_EQ(game.TopScenario(), "MainMenu");

    Facebook().Logout();
    Become("otto", "{}");
    // Play has led away from the start window, and the login begins with a button there.
    Restart();
    LogInOnStartWindow();
    EXPECT_EQ(game.TextOf("StartGame/Play"), "Give up puzzle");
    game.TapOn("StartGame/Continue");
    WaitForBoard(game);
    EXPECT_EQ(UnsolvedCells(game).size(), 2u);
}

TEST_F(NextPlayer, KeepsThePuzzleOfAGuestOnlyTogetherWithHisProfile) {
    // Mara's known profile replaces the guest's, and his puzzle goes with it. Teo's is empty, so
    // the guest's profile stays with 0 levels and the puzzle stays too.
    for (const auto& [person, levels] : {std::pair("mara", 30), {"teo", 0}}) {
        BeginOnANewDevice();
        Become(person, "{}");
        game.TapOn("StartGame/Play");
        LeaveInTheMiddleOfALevel();
        LogInOnStartWindow();
        EXPECT_EQ(Levels(), levels);
        EXPECT_EQ(game.Sees("StartGame/Continue"), levels == 0);
        Restart();
        EXPECT_EQ(game.Sees("StartGame/Continue"), levels == 0);
    }
}

TEST_F(NextPlayer, GetsNothingOfSomebodyWhoseLoginTheProfileHasNotHeardOfYet) {
    BeginOnANewDevice();
    Become("teo", "{}");
    // The login is through after a second, but the answer about the user takes five. The four
    // levels are won and Teo logs out in between.
    Backend().SetTrouble({.seconds = 5, .only = "in.get_user_info"});
    LogIn(game);
    game.Run(1);
    Win(4);
    Facebook().Logout();
    Become("mara", "{}");
    BeginLogin();
    ASSERT_TRUE(game.RunUntil([&] { return State() == LoginStatus::Logged; }, 60));
    EXPECT_EQ(Levels(), 30);
    EXPECT_EQ(LevelsOf("teo"), 4);
}

TEST_F(NextPlayer, GetsNothingOfSomebodyWhoseSignInWasNeverAnswered) {
    BeginOnANewDevice();
    Become("teo", "{}");
    // More than Mara's 30 on purpose: if the device's progress were mixed into hers, she would
    // have 40.
    Win(40);
    game.Run(10);
    // Else the profile might hear of him in time.
    Backend().SetTrouble({.seconds = 8, .only = "in.get_user_info"});
    // The answer to each sign-in is turned into an error for as long as the subscription lives.
    // Assigning an empty one ends that.
    engine::Subscription losses = Backend().Answering.Subscribe([](const auto& call, Dictionary& answer) {
        if (call.name == "in.facebook_authorization") answer = {{"rc", 500}};
    });
    LogIn(game);
    game.Run(10);
    Facebook().Logout();
    losses = {};
    Become("mara", "{}");
    BeginLogin();
    ASSERT_TRUE(game.RunUntil([&] { return Levels() == 30; }, 120));
    EXPECT_EQ(LevelsOf("teo"), 40);
}

// A device that is killed then has an older profile, and would take the next player's for the same one's.
TEST_F(NextPlayer, ComesOnlyWhenTheDiskKnowsWhoseProfileThisIs) {
    BeginOnANewDevice();
    Become("teo", "{}");
    Win(40);
    game.Run(10);
    for (const char* const error : {"File too large", "Cannot WriteTextWithCrypt"}) game.ExpectError(error);
    {
        const FullDisk full;
        LogIn(game);
        game.Run(20);
        Facebook().Logout();
        Become("mara", "{}");
        // A window about the full disk covers the button.
        Facebook().Login().Detach();
        game.Run(90);
        EXPECT_TRUE(Facebook().IsLastPlayerUnfinished());
        // Killed inside the block, while the disk is still full. With room again, the running game
        // could write the profile after all, and the next start would not find the older one.
        game.Kill();
    }
    game.Start();
    game.Run(20);
    EXPECT_EQ(LevelsOf("teo"), 40);
    EXPECT_EQ(LevelsOf("mara"), 30);
}

TEST_F(NextPlayer, LosesNothingToABackupFromBeforeTheFirstLogin) {
    BeginOnANewDevice();
    Win(40);
    game.Run(20);
    // A guest's disk with 40 levels, from before either of them logged in.
    const Disk backup = ReadDisk();
    Become("teo", "{}");
    LogIn(game);
    game.Run(10);
    Facebook().Logout();
    Become("mara", "{}");
    LogIn(game);
    Win(1);
    game.Run(20);
    RestoreDisk(game, backup);
    game.Start();
    game.Run(20);
    // No login follows the restored backup. The device gets Mara's 30 + 1 back from the backend,
    // and the backup's 40 do not become hers.
    EXPECT_EQ(Levels(), 31);
    EXPECT_EQ(LevelsOf("mara"), 31);
    EXPECT_EQ(LevelsOf("teo"), 40);
}

TEST_F(NextPlayer, IsLetInAtOnceWhereNobodyHadAnAccount) {
    BeginOnANewDevice();
    Backend().SetTrouble({.fault = Fault::Absent, .only = "in.facebook_authorization"});
    BeginLogin();
    // Two seconds are enough although sign-ins fail, because no earlier account's progress has to
    // be saved first.
    game.Run(2);
    EXPECT_EQ(State(), LoginStatus::Logged);
    ASSERT_TRUE(game.RunUntil([&] { return Gems() == first_login_gems; }));
    EXPECT_EQ(Levels(), 0);

    // What is recorded here goes with the profile that hers replaces.
    Backend().SetTrouble({});
    ASSERT_TRUE(game.RunUntil([&] { return Levels() == 30; }, 90));
    game.Run(1);
    EXPECT_TRUE(Facebook().IsLoggedIn());
    // 25 and not 50: the gems paid to the guest's profile went with it, and hers was paid once.
    EXPECT_EQ(Gems(), first_login_gems);
}

} // namespace
} // namespace social::facebook
