#include <fstream>

#include "engine/base/text.h"
#include "engine/data/json.h"
#include "engine/device/device.h"
#include "engine/files/flushing.h"
#include "engine/ui/control.h"
#include "engine/ui/image.h"
#include "game/app/api/saving.h"
#include "game/economy/api/deferred_rewards.h"
#include "game/economy/api/ungiven_rewards.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/social/api/facebook.h"
#include "game/sudoku/api/campaign.h"
#include "library/core/io/crypt_control.h"
#include "library/ui_framework/navigation/navigation_manager.h"
#include "stand_ins/backend/backend.h"
#include "tests/game/logged_in.h"
#include "tests/game/power_supply.h"
#include "tests/game/project_config_file.h"

namespace social::facebook {
namespace {

namespace fs = std::filesystem;
using engine::device::Reachability;
using stand_ins::people::Dialogs;
using stand_ins::people::SocialNetwork;
using testing::ElementsAre;
using testing::HasSubstr;
using window_layer::ScenarioType;

// The rewards of "facebook_wrapper_config".
constexpr int first_login_gems = 25, gift_coins = 10, invitation_gems = 5;

// The accessors ask the running game each time, since Restart and GoToAnotherDevice put a new
// program in its place. A reference taken before either is not to be used after it.
class Friends : public testing::Test {
protected:
    auto& Facebook() { return game.Get<IFacebookWrapperManager>(); }
    auto& Network() { return game.Get<SocialNetwork>(); }
    auto& Campaign() { return game.Get<sudoku::campaign::ICampaignGameModeFacade>(); }
    int Coins() { return game.Get<game_foundation::user_data::IUserProfileDataProvider>().Coins().Value(); }
    int Gems() { return game.Get<game_foundation::user_data::IUserProfileDataProvider>().Gems().Value(); }
    bool IsLogged() { return Facebook().LoginState().Value() == LoginStatus::Logged; }
    // Thanks for invitations wait here as rewards that are not yet given, while gifts turn into
    // coins at once. Everything that waits is counted, whatever it is for.
    std::size_t InvitationRewards() {
        return game.Get<economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade>().UngivenRewards().size();
    }

    void Win(int levels) {
        while (levels-- > 0) Campaign().CompleteCurrentLevel(500, 2, 60);
    }
    void Restart() {
        // Killed and not closed, so a test sees afterwards just what had been saved by then. The
        // three seconds let the new start ask the network again.
        game.Kill();
        game.Start();
        game.Run(3);
    }
    // Begins anew on another device. Only the server keeps its data.
    void GoToAnotherDevice() {
        game.Run(20);
        game.Close();
        // Empties the data folder and StandIns within it, but for StandIns itself and the server's
        // Backend. The entries are listed in a vector first, because it is unspecified whether a
        // directory iterator notices removals made while it runs.
        const fs::path data = engine::files::DataFolder();
        for (const fs::path& folder : {data, data / "StandIns"})
            for (const auto& entry : std::vector(fs::directory_iterator(folder), fs::directory_iterator()))
                if (entry.path() != data / "StandIns" && entry.path().filename() != "Backend") fs::remove_all(entry);
        game.Start();
        game.Run(10);
        // With no level left on the device, progress seen later can only come from the server.
        ASSERT_EQ(Campaign().MaxLevelIndex(), 0);
    }
    // Through the start window's button and the network's dialog; true when the game says that it has worked.
    bool LogInByTaps(std::string_view answer = "Confirm") {
        game.TapOn("StartGame/Connect");
        if (!answer.empty()) game.TapOn("StandInPanel/" + std::string(answer));
        return CloseResult();
    }
    bool CloseResult() {
        EXPECT_TRUE(game.RunUntil([&] { return game.Sees("FacebookConnectionResult/Ok"); }));
        const bool is_success = game.Sees("FacebookConnectionResult/LoggedIn");
        EXPECT_NE(is_success, game.Sees("FacebookConnectionResult/Failed"));
        game.TapOn("FacebookConnectionResult/Ok");
        game.Run(1);
        return is_success;
    }
    void Confirm() {
        game.TapOn("StandInPanel/Confirm");
        game.Run(0.5f);
    }
    void OpenWindow() {
        game.Open(ScenarioType::FacebookGiftsAndInvite);
        game.Run(0.5f);
    }
    // How many of the lines that are shown have a part of this name.
    int Lines(std::string_view part) {
        int count = 0;
        if (auto* const list = game.Find("Messages/Lines"))
            for (const auto* const image : list->FindAll<engine::ui::Image>()) count += image->GetObject().name == part;
        return count;
    }

    PlayedGame game;
};

// --- logging in ---

TEST_F(Friends, OnlyTheFirstLoginPays) {
    std::vector<bool> told;
    const auto bus = game.Get<game_foundation::custom_events::ICustomEventsManager>().CustomEvent.Subscribe(
        [&](const auto& event, auto&) {
            if (event.event_type == game_foundation::custom_events::CustomEventTriggerType::ProfileLogin)
                told.push_back(event.params->Find("is_login")->template As<bool>());
        });
    EXPECT_EQ(game.TextOf("Connect/Reward"), "+25");
    game.TapOn("StartGame/Connect");
    ASSERT_TRUE(game.RunUntil([&] { return game.Sees("StandInPanel/Confirm"); }));
    game.SavePicture("friends/log_in");
    Confirm();
    EXPECT_TRUE(CloseResult());
    EXPECT_EQ(game.TopScenario(), "StartGame");
    EXPECT_FALSE(game.Sees("StartGame/Connect"));
    EXPECT_EQ(Gems(), first_login_gems);
    // The gems are in the profile by now; a reward left in this storage would be missing from the
    // counter on the screen.
    EXPECT_TRUE(game.Get<economy::rewards::IRewardDeferredStorage>().IsEmpty());

    Facebook().Logout();
    EXPECT_FALSE(Facebook().Avatar().Value() || Facebook().HasMessages(MessageType::Gift));
    EXPECT_FALSE(game.Sees("Connect/Reward"));
    EXPECT_TRUE(LogInByTaps());
    EXPECT_THAT(told, ElementsAre(true, false, true));

    Facebook().Logout();
    // One frame must be enough to save the logout. If it were lost in the kill, the start would
    // log in again and the Connect button would be missing.
    game.Step();
    Restart();
    EXPECT_TRUE(LogInByTaps());
    EXPECT_EQ(Gems(), first_login_gems);
}

TEST_F(Friends, ALoginThatIsCancelledOrFailsChangesNothing) {
    EXPECT_FALSE(LogInByTaps("Cancel"));
    Network().behaviour = {.dialogs = Dialogs::Fail};
    EXPECT_FALSE(LogInByTaps(""));
    Network().behaviour = {.refresh_fails = true};
    EXPECT_FALSE(LogInByTaps());
    Network().behaviour = {.has_profile = false, .graph_answer = R"({"id": "robin", "na)"};
    EXPECT_FALSE(LogInByTaps());
    EXPECT_FALSE(Facebook().IsEverLoggedIn());
    EXPECT_EQ(Gems(), 0);

    // A missing profile alone does no harm, since the answer to the request makes up for it. No
    // dialog is tapped, because the one confirmed in the step before still holds.
    Network().behaviour = {.has_profile = false};
    EXPECT_TRUE(LogInByTaps(""));
}

TEST_F(Friends, ClosingTheWaitingWindowTellsOfAFailureAndTheLoginGoesOn) {
    // The network takes three seconds, so the window is closed while the login is still under way.
    // Its success then comes without a second result window, and the gems are paid all the same.
    Network().behaviour = {.dialogs = Dialogs::Confirm, .seconds = 3};
    game.TapOn("StartGame/Connect");
    game.TapOn("FacebookConnectionProgress/Close");
    EXPECT_FALSE(CloseResult());
    game.Run(15);
    EXPECT_EQ(game.TopScenario(), "StartGame");
    EXPECT_TRUE(IsLogged());
    EXPECT_EQ(Gems(), first_login_gems);
    EXPECT_TRUE(game.Get<economy::rewards::IRewardDeferredStorage>().IsEmpty()) << "the counter lacks the gems";
}

TEST_F(Friends, AWindowThatWasClosedBeforeTheNetworkWasReadyLogsNobodyIn) {
    Network().behaviour.dialogs = Dialogs::Confirm;
    // The facade lets the value only be read. The cast reaches the model behind it, which must
    // really be a DynamicValueModel of bool.
    auto& is_initialized = static_cast<ui_framework::values::DynamicValueModel<bool>&>(Facebook().IsInitializedToken());
    is_initialized.SetValue(false);
    game.Open(ScenarioType::FacebookConnection);
    game.TapOn("FacebookConnectionProgress/Close");
    EXPECT_FALSE(CloseResult());
    is_initialized.SetValue(true);
    game.Run(2);
    EXPECT_FALSE(IsLogged());
}

TEST_F(Friends, ALoginOutlivesTheProgramAlsoWithoutAConnection) {
    LogIn(game, {{"1", "mara", "Gift"}});
    Restart();
    EXPECT_TRUE(IsLogged() && Facebook().Avatar().Value() && Facebook().HasMessages(MessageType::Gift));
    EXPECT_FALSE(game.Sees("StandInPanel"));

    game.ExpectError("[FB] MessageRequest Error: There is no connection.");
    engine::device::SetReachability(Reachability::None);
    Restart();
    EXPECT_TRUE(IsLogged());
    engine::device::SetReachability(Reachability::LocalNetwork);
    Restart();
    EXPECT_TRUE(IsLogged() && Facebook().HasMessages(MessageType::Gift));
}

TEST_F(Friends, ALogoutWhileTheRequestsLoadLeavesNone) {
    Network().behaviour = {.dialogs = Dialogs::Confirm, .seconds = 1};
    Facebook().Login().Detach();
    // Stops as soon as the login is done, with the photo and the requests still a second away.
    // Both answers arrive within the five seconds after the logout and must be dropped.
    ASSERT_TRUE(game.RunUntil([&] { return Facebook().IsLoggedIn(); }));
    Facebook().Logout();
    game.Run(5);
    EXPECT_FALSE(Facebook().Avatar().Value() || Facebook().HasMessages(MessageType::Gift));
}

TEST_F(Friends, ASecondDeviceFindsTheProgressOfTheSamePerson) {
    Win(7);
    LogIn(game, {{"1", "mara", "Gift"}});
    Facebook().AcceptGift("1");
    GoToAnotherDevice();

    // The gift is found before the profile that has taken it.
    game.Get<stand_ins::backend::Backend>().SetTrouble({.seconds = 2});
    // The gift was taken on the first device and is put up again. Only the server's profile, two
    // seconds late, knows that it is paid, so the coins must end at 10 and not at 20.
    Network().SetRequests({{"1", "mara", "Gift"}});
    EXPECT_TRUE(LogInByTaps());
    game.Run(40);
    EXPECT_EQ(Campaign().MaxLevelIndex(), 7);
    EXPECT_EQ(Gems(), first_login_gems);
    EXPECT_EQ(Coins(), gift_coins);
    EXPECT_FALSE(Facebook().HasMessages(MessageType::Gift));
}

TEST_F(Friends, WhatIsPaidBeforeTheOtherDevicesProgressArrivesIsNotLostWithIt) {
    Win(7);
    LogIn(game, {{"taken", "teo", "Gift"}});
    Facebook().AcceptGift("taken");
    GoToAnotherDevice();

    // Each round is a new device that pays one gift and one thanks before the server's progress
    // arrives. The gift taken at first gives 10 coins, the first round makes it 20 and the second
    // 30; the waiting rewards go from 1 to 2. The request "taken" comes along each time and must
    // not pay again.
    for (const bool is_killed : {false, true}) {
        SCOPED_TRACE(is_killed);
        if (is_killed) GoToAnotherDevice();
        const std::string gift = is_killed ? "3" : "1", thanks = is_killed ? "4" : "2";
        game.Get<stand_ins::backend::Backend>().SetTrouble({.seconds = 3});
        LogIn(game, {{gift, "mara", "Gift"}, {thanks, "otto", "InviteGift"}, {"taken", "teo", "Gift"}});
        Facebook().AcceptGift(gift);
        // Half of the server's delay: the gift is paid and the progress is not there yet, which
        // the two checks make sure of.
        game.Run(1.5f);
        ASSERT_EQ(Coins(), gift_coins);
        ASSERT_EQ(Campaign().MaxLevelIndex(), 0);
        if (is_killed) Restart();
        ASSERT_TRUE(game.RunUntil([&] { return Campaign().MaxLevelIndex() == 7; }));
        game.Run(12);
        EXPECT_TRUE(Network().Requests().empty());
        Restart();
        EXPECT_EQ(Coins(), (is_killed ? 3 : 2) * gift_coins);
        EXPECT_EQ(InvitationRewards(), is_killed ? 2 : 1);
    }
}

TEST_F(Friends, AfterALogoutTheNextPersonsProfileDoesNotGetTheSameReward) {
    LogIn(game, {{"1", "mara", "Gift"}});
    Facebook().AcceptGift("1");
    game.Run(12);
    ASSERT_EQ(Coins(), gift_coins);
    Facebook().Logout();

    auto& backend = game.Get<stand_ins::backend::Backend>();
    // Puts another person's progress in place of every profile on the server. The expired sessions
    // make the game fetch it.
    for (auto& [uid, player] : backend.GetState().Change("profiles")) {
        player.Entries()["document"] = engine::ReadJson(R"({"CampaignGameModeFacade": {"completed_levels_count": 9}})");
        player.Entries()["token"] = "of another person";
    }
    backend.ExpireSessions();
    Win(1);
    ASSERT_TRUE(game.RunUntil([&] { return Campaign().MaxLevelIndex() == 9; }, 60));
    game.Run(1);
    // The new document has no coins, so 10 would mean that the first person's gift was paid a
    // second time, into a stranger's profile.
    EXPECT_EQ(Coins(), 0);
}

TEST_F(Friends, AStartNeverShowsTheLoginDialog) {
    LogIn(game);
    game.Close();
    // Comes back before the start is complete, while there is time to make the refresh fail. That
    // leaves the game logged in and the network logged out, as the check below demands.
    game.Start(PlayedGame::StartUp::Watch);
    Network().behaviour.refresh_fails = true;
    game.FinishStartUp();
    game.Run(3);
    ASSERT_TRUE(Facebook().IsLoggedIn() && !Network().IsLoggedIn());

    Restart();
    ASSERT_FALSE(game.Sees("StandInPanel"));
    EXPECT_TRUE(LogInByTaps());
}

TEST_F(Friends, ALogoutOnAnotherDeviceDoesNotKeepGiftsFromThisOne) {
    Win(7);
    LogIn(game);
    game.Run(20);
    // The logout goes into the profile on the server. When that profile arrives on the other
    // device, it must not end the login made there.
    Facebook().Logout();
    GoToAnotherDevice();
    LogIn(game);
    ASSERT_TRUE(game.RunUntil([&] { return Campaign().MaxLevelIndex() == 7; }));
    game.Step();
    EXPECT_TRUE(Facebook().IsLoggedIn());

    Network().SetRequests({{"1", "mara", "Gift"}});
    Restart();
    EXPECT_TRUE(IsLogged() && Facebook().HasMessages(MessageType::Gift));
}

TEST_F(Friends, TheLoginDialogWaitsForAPlayerWhoHasLookedAtAnotherWindow) {
    game.TapOn("StartGame/Connect");
    ASSERT_TRUE(game.RunUntil([&] { return game.Sees("StandInPanel/Confirm"); }));
    game.LeaveFor(engine::TimeSpan::Seconds(20));
    game.Run(10);
    Confirm();
    EXPECT_TRUE(CloseResult());
}

TEST_F(Friends, ALoginThatEndsUnderAStrangersWindowTellsItsOutcomeAfterwards) {
    Network().behaviour = {.dialogs = Dialogs::Confirm, .seconds = 1};
    game.TapOn("StartGame/Connect");
    ASSERT_EQ(game.TopWindow(), "FacebookConnectionProgress");
    // Lays another window over the one that waits. The login ends beneath it, and its result must
    // hold back until that window has gone.
    ui_framework::navigation::NavigationManager::Current().AddScenario(engine::ToText(ScenarioType::SocialFeatures));
    game.Run(10);
    ASSERT_EQ(game.TopWindow(), "SocialFeatures");
    game.PressBack();
    EXPECT_TRUE(CloseResult());
    EXPECT_EQ(game.TopScenario(), "StartGame");
}

TEST_F(Friends, TheTokenIsInNoFileAndThePersonInNoLog) {
    WriteProjectConfig(R"({"IsRelease": false, "IsRlvLogEnabled": true, "IsDataProfileLogsEnabled": true})");
    Restart();
    Network().behaviour.has_profile = false;
    EXPECT_TRUE(LogInByTaps());
    game.Run(20);
    Restart();
    EXPECT_TRUE(
        game.RunUntil([&] { return game.Get<stand_ins::backend::Backend>().Count("in.facebook_authorization") > 0; }));
    game.Close();

    // The token may be in no text at all. The name is sought in lower case and only where is_log
    // is true; that includes the files, except those of the login's own storage.
    const auto check = [](const std::string& text, const std::string& where, bool is_log) {
        EXPECT_EQ(text.find(SocialNetwork::Token()), text.npos) << where;
        if (is_log) EXPECT_EQ(engine::Lowered(text).find("ashby"), text.npos) << where;
    };
    for (const engine::LogLine& line : game.log.Lines()) check(line.text, line.sender, true);
    bool knows_address = false;
    for (const auto& entry : fs::recursive_directory_iterator(engine::files::DataFolder())) {
        if (!entry.is_regular_file()) continue;
        std::ifstream file(entry.path(), std::ios::binary);
        const std::string path = entry.path().string();
        std::string bytes(std::istreambuf_iterator(file), {});
        // As it is, and unscrambled. The login's own storage may know who the player is.
        for (int pass = 0; pass < 2; ++pass) {
            // A copy, as bytes must stay whole for Crypt. Latin letters in UTF-16 have a zero byte
            // beside them, and with it no name would be found.
            std::string text = bytes;
            std::erase(text, '\0'); // of UTF-16
            check(text, path, path.find("LoginManager.Facebook/") == path.npos);
            knows_address |= text.find("robin.ashby") != text.npos;
            core::io::CryptControl(/*is_active=*/true).Crypt(bytes);
        }
    }
    // The address has to turn up somewhere, otherwise files that were misread would pass every
    // check above.
    EXPECT_TRUE(knows_address) << "the files are not read as they were meant";
}

TEST_F(Friends, TheReminderComesOnceAndStaysUntilALoginWorks) {
    Win(13);
    EXPECT_FALSE(Facebook().IsLoginRemindNeeded());
    Win(3);
    ASSERT_TRUE(Facebook().IsLoginRemindNeeded());
    game.Open(ScenarioType::FacebookConnectionRemind);
    EXPECT_EQ(game.TextOf("FacebookConnectionRemind/Reward"), "+25");
    EXPECT_THAT(game.TextOf("FacebookConnectionRemind/Text"), HasSubstr("25 gems"));
    Restart();
    EXPECT_FALSE(Facebook().IsLoginRemindNeeded());

    game.Open(ScenarioType::FacebookConnectionRemind);
    // After Cancel the window must still be on top, which the next pass asserts; after Confirm no
    // window is left.
    for (const std::string answer : {"Cancel", "Confirm"}) {
        ASSERT_EQ(game.TopWindow(), "FacebookConnectionRemind");
        game.TapOn("FacebookConnectionRemind/Connect");
        game.TapOn("StandInPanel/" + answer);
        CloseResult();
    }
    EXPECT_EQ(game.TopWindow(), "");
}

TEST_F(Friends, TheFirstLoginShowsItsGemsAndTheInboxWhatHasCome) {
    for (const bool is_first : {true, false}) {
        OpenWindow();
        game.TapOn("MessagesTab");
        game.TapOn("LoggedOut/Connect");
        Confirm();
        ASSERT_TRUE(game.RunUntil([&] { return game.Sees("FacebookConnectionResult/LoggedIn"); }));
        game.Settle();
        game.SavePicture(is_first ? "friends/first_login" : "friends/next_login");
        EXPECT_EQ(game.TextOf("LoggedIn/Reward"), is_first ? "+25" : "");
        EXPECT_TRUE(CloseResult());
        EXPECT_EQ(Lines("Accept"), 1);
        EXPECT_EQ(Lines("Send"), 1);
        EXPECT_FALSE(game.Sees("Messages/Empty"));
        game.TapOn("FacebookGiftsAndInvite/Close");
        game.Settle();
        Facebook().Logout();
    }
}

// --- gifts and invitations ---

TEST_F(Friends, FriendsAnswerRequestsAtTheNextLoginAndEachGiftPaysOnce) {
    Win(3);
    game.TapOn("StartGame/Play");
    game.TapOn("MainMenu/Friends");
    game.TapOn("InviteTab");
    EXPECT_TRUE(game.Sees("AboutInvitations") && !game.Sees("AboutGifts"));
    game.TapOn("LoggedOut/Connect");
    Confirm();
    EXPECT_TRUE(CloseResult());

    game.TapOn("Invitations/Invite");
    game.RunUntil([&] { return game.Sees("StandInPanel/Confirm"); });
    game.SavePicture("friends/invite");
    Confirm();
    game.TapOn("GiftsTab");
    for (const char* const button : {"Gifts/Ask", "Gifts/Ask", "Gifts/Give"}) {
        game.TapOn(button);
        Confirm();
    }
    EXPECT_THAT(Network().sent.back().message, HasSubstr("10 coins"));
    EXPECT_THAT(Network().sent.back().to, ElementsAre("mara", "teo", "june"));
    game.TapOn("FacebookGiftsAndInvite/Close");
    game.Run(3);
    EXPECT_TRUE(game.Sees("Friends/Badge/Mark"));
    game.SavePicture("friends/menu");

    // One gift and one invitation's reward were there from the beginning.
    Restart();
    game.TapOn("StartGame/Play");
    ASSERT_TRUE(game.RunUntil([&] { return game.Sees("Messages/Accept"); }));
    // 25 for the first login and 5 for each of four invitations, the one from the beginning and
    // one from each of the three friends: 45. They are paid without a tap on any of them.
    EXPECT_EQ(Gems(), first_login_gems + 4 * invitation_gems);
    game.TapOn("Messages/Send");
    Confirm();
    EXPECT_THAT(Network().sent.back().to, ElementsAre("teo"));
    for (int left = 4; left > 0; --left) {
        // Four gifts, as each of the three friends gave once although they were asked twice.
        // Changing the tabs must neither lose a line nor bring a paid one back.
        ASSERT_EQ(Lines("Accept"), left);
        game.TapOn("GiftsTab");
        game.TapOn("MessagesTab");
        ASSERT_EQ(Lines("Accept"), left);
        if (left == 4) game.Drag(game.PlaceOf(*game.Find("Messages/List")), {540, 1500}), game.Run(2);
        game.TapOn("Messages/Accept");
        game.Run(1);
    }
    EXPECT_EQ(Coins(), 4 * gift_coins);
    EXPECT_TRUE(game.Sees("Messages/Empty"));
    game.TapOn("FacebookGiftsAndInvite/Close");
    game.Run(2);
    EXPECT_FALSE(game.Sees("Friends/Badge/Mark"));

    Network().behaviour.dialogs = Dialogs::Confirm;
    for (const std::size_t answers : {0, 3}) {
        Facebook().SendAskGift();
        Facebook().SendInvite();
        game.Run(1);
        EXPECT_EQ(Network().Requests().size(), answers);
        game.LeaveFor(engine::TimeSpan::Days(1));
    }
}

TEST_F(Friends, EachRequestIsListedOnceWithThePhotoOfItsSenderIfThereIsOne) {
    // Two asks are listed, 1 and 2. The gifts are 3, which came twice, 4 and 7. The data "gift"
    // and "1" name no known kind, and "me/permissions" is no id of a request, so these three are
    // left out. Only gifts 3 and 4 get a photo, because the other senders are unknown, empty or no
    // plain id.
    LogIn(game, {{"1", "stranger", "Ask"},
                 {"2", "", "Ask"},
                 {"3", "mara", "Gift"},
                 {"3", "mara", "Gift"},
                 {"4", "mara", "Gift"},
                 {"5", "mara", "gift"},
                 {"6", "mara", "1"},
                 {"me/permissions", "mara", "Gift"},
                 {"7", "teo/picture?more=", "Gift"}});
    OpenWindow();
    EXPECT_EQ(Lines("Send"), 2);
    EXPECT_EQ(Lines("Accept"), 3);
    EXPECT_EQ(Lines("Photo"), 2);
    EXPECT_EQ(game.log.Count(engine::LogChannel::Plain, "GetUserPhotoRequest Successfully"), 2);

    // The network's dialog lets the player pick the friends when the sender is unknown.
    game.TapOn("Messages/Send");
    game.Run(1);
    EXPECT_EQ(Network().sent.back().to.size(), 3);
    game.ExpectError("[FB] GiftRequest Error");
    Network().behaviour.dialogs = Dialogs::Cancel;
    game.TapOn("Messages/Send");
    game.Run(1);
    EXPECT_EQ(Lines("Send"), 1);
}

TEST_F(Friends, SeveralQuickTapsSendOneGift) {
    LogIn(game, {{"1", "teo", "Ask"}, {"2", "mara", "Ask"}});
    Network().behaviour.seconds = 2;
    OpenWindow();
    for (int taps = 0; taps < 3; ++taps) game.TapOn("Messages/Send");
    game.Run(5);
    EXPECT_EQ(Network().sent.size(), 1u);
    EXPECT_EQ(Lines("Send"), 1);
    game.TapOn("GiftsTab");
    for (int taps = 0; taps < 3; ++taps) game.TapOn("Gifts/Give");
    game.Run(5);
    EXPECT_EQ(Network().sent.size(), 2u);
}

TEST_F(Friends, AGiftCanBeSentAgainInANewWindowWhenTheNetworkHasNotAnswered) {
    LogIn(game, {{"1", "teo", "Ask"}});
    // More than eleven days, so the first sending never ends in this test. It belongs to the
    // closed window and must not block the button of the new one.
    Network().behaviour.seconds = 1e6f;
    OpenWindow();
    game.TapOn("Messages/Send");
    game.Run(60);
    game.PressBack();
    game.Run(1);
    Network().behaviour.seconds = 0;
    OpenWindow();
    game.TapOn("Messages/Send");
    game.Run(1);
    EXPECT_EQ(Network().sent.size(), 1u);
    EXPECT_EQ(Lines("Send"), 0);
}

TEST_F(Friends, NothingCanBeSentWithoutAConnection) {
    LogIn(game);
    OpenWindow();
    const auto can_ask = [&] { return game.Find("Gifts/Ask")->Get<engine::ui::Button>()->IsInteractable(); };
    EXPECT_TRUE(can_ask());
    engine::device::SetReachability(Reachability::None);
    EXPECT_TRUE(game.RunUntil([&] { return !can_ask(); }, 120));
    engine::device::SetReachability(Reachability::LocalNetwork);
    EXPECT_TRUE(game.RunUntil(can_ask, 120));
}

TEST_F(Friends, ADamagedListOfRequestsIsAnEmptyOne) {
    game.ExpectError("[FB] MessageRequest Error");
    // No JSON, no object, no list under "data", and a list whose entries are a number and a
    // request with a number as id. The login works each time and no request is listed.
    for (const char* const answer : {"<html>", "[]", R"({"data": 7})", R"({"data": [7, {"id": 1, "data": "Gift"}]})"}) {
        Network().behaviour.graph_answer = answer;
        LogIn(game, {{"1", "mara", "Gift"}});
        EXPECT_TRUE(IsLogged() && Facebook().GetMessages().empty()) << answer;
    }
}

TEST_F(Friends, AnInvitationIsThankedForOnceTheDialogWorks) {
    LogIn(game);
    Network().SetRequests({{"1", "mara", "Invite"}});
    Network().behaviour.dialogs = Dialogs::Cancel;
    game.ExpectError("[FB] SendInviteGiftRequest Error");
    // For a player who is logged in this reads the requests anew. The thanks fail with the dialog,
    // so the invitation stays.
    Facebook().Login().Detach();
    game.Run(1);
    EXPECT_EQ(Facebook().GetInvitesMessages().size(), 1);

    Network().behaviour.dialogs = Dialogs::Confirm;
    // Two readings at once find the same invitation, and still only one thanks may go out.
    for (int login = 0; login < 2; ++login) Facebook().Login().Detach();
    game.Run(1);
    ASSERT_EQ(Network().sent.size(), 1);
    EXPECT_EQ(Network().sent[0].data, "InviteGift");
    EXPECT_TRUE(Network().Requests().empty());
}

// --- exactly once ---

TEST_F(Friends, ARequestPaysOnceHoweverItsDeletionGoes) {
    const SocialNetwork::Behaviour troubles[]{{.seconds_of_deletion = 30}, {.deletion_fails = true}, {}};
    for (int round = 1; const auto& trouble : troubles) {
        const std::string gift = "gift" + engine::ToText(round), thanks = "thanks" + engine::ToText(round);
        Network().behaviour = trouble;
        LogIn(game, {{gift, "mara", "Gift"}, {thanks, "otto", "InviteGift"}});
        OpenWindow();
        game.TapOn("Messages/Accept");
        Facebook().AcceptGift(gift);
        game.PressBack();
        // Each login reads the requests again while the paid ones may still be on the network;
        // they must not be offered anew.
        for (const float pause : {0.f, 0.f, 5.f}) {
            game.Run(pause);
            Facebook().Login().Detach();
        }
        game.Run(0.5f);
        EXPECT_FALSE(Facebook().HasMessages(MessageType::Gift));
        Restart();
        EXPECT_EQ(Coins(), round * gift_coins);
        // An EXPECT macro evaluates its arguments once, so round can be stepped here. It must come
        // after the coins, which are checked for the same round.
        EXPECT_EQ(InvitationRewards(), round++);
        EXPECT_TRUE(game.RunUntil([&] { return Network().Requests().empty(); }));
    }
}

TEST_F(Friends, ARequestPaysOnceAtWhateverFrameTheGameIsKilled) {
    LogIn(game);
    for (int frames = 0; frames < 8; ++frames) {
        const int round = frames + 1;
        const std::string gift = "gift" + engine::ToText(round);
        LogIn(game, {{gift, "mara", "Gift"}, {"thanks" + engine::ToText(round), "otto", "InviteGift"}});
        Facebook().AcceptGift(gift);
        for (int frame = 0; frame < frames; ++frame) game.Step();
        Restart();
        // If the first payment was saved before the kill, this does nothing; if it was lost, this
        // pays it. With frames at 3 it is round 4, and either way there are 40 coins.
        Facebook().AcceptGift(gift);
        game.Run(2);
        EXPECT_EQ(Coins(), round * gift_coins) << frames;
        EXPECT_EQ(InvitationRewards(), round) << frames;
    }
}

TEST_F(Friends, ARequestPaysOnceAtWhateverFrameThePowerIsCut) {
    LogIn(game);
    game.Close();
    PowerSupply power;
    game.Start();
    bool was_deleted = false;
    int gifts = 0;
    // The request is deleted some seconds after the reward, which is saved within the first frames.
    for (int frames = 0; !was_deleted && frames < 1500; frames += 1 + frames / 4) {
        // The loop takes frames through 0, 1, 2, 3, 4, 6, 8, 11, 14 and so on: every frame at
        // first, where the reward is saved, then wider steps, which reach the deletion in few
        // rounds.
        const std::string gift = "gift" + engine::ToText(frames);
        LogIn(game, {{gift, "mara", "Gift"}});
        game.Run(1);
        Facebook().AcceptGift(gift);
        for (int frame = 0; frame < frames; ++frame) game.Step();
        // The network is elsewhere, and keeps its power.
        const auto requests = Network().Requests();
        // Ends the loop after the first round in which the deletion came before the cut. The
        // request cannot pay again then, so the reward must have been saved.
        was_deleted = requests.empty();
        power.Cut(game);
        game.Start();
        LogIn(game, requests);
        Facebook().AcceptGift(gift);
        game.Run(1);
        ASSERT_EQ(Coins(), ++gifts * gift_coins) << frames;
    }
    EXPECT_TRUE(was_deleted);
}

TEST_F(Friends, AGiftStaysOnTheNetworkWhileTheDiskRefusesItsReward) {
    LogIn(game, {{"1", "mara", "Gift"}});
    // No file can be replaced while a folder has the name of its next version.
    std::set<fs::path> obstacles;
    // Notes the name of the next version of each profile file that is written while the game plays
    // on after a win. The watcher refers to obstacles, so it is taken off before the test goes on.
    engine::files::SetWriteWatcher([&](const fs::path& file, auto) {
        if (file.string().find("/DataProfile/") != std::string::npos) obstacles.insert(file.string() + ".new");
    });
    Win(1);
    game.Run(20);
    engine::files::SetWriteWatcher({});
    for (const fs::path& obstacle : obstacles) fs::create_directories(obstacle / "inside");
    for (const char* const error : {"Is a directory", "Cannot WriteTextWithCrypt"}) game.ExpectError(error);

    const int coins = Coins();
    Facebook().AcceptGift("1");
    game.Run(3);
    // The reward is in the game but not on the disk, so the request has to stay. It is the only
    // proof of the gift if the program dies now.
    EXPECT_EQ(Network().Requests().size(), 1);
    for (const fs::path& obstacle : obstacles) fs::remove_all(obstacle);
    EXPECT_TRUE(game.RunUntil([&] { return Network().Requests().empty(); }));
    Restart();
    EXPECT_EQ(Coins(), coins + gift_coins);
}

TEST_F(Friends, AGiftStaysOnTheNetworkWhileItsRewardCannotBeSaved) {
    LogIn(game, {{"1", "mara", "Gift"}});
    const app::saving::ITransactionHolder holder;
    // While the transaction is open the reward is not saved. The kill loses the coins, the request
    // is still there, and accepting it again brings them to 10.
    game.Get<app::saving::ITransactionsStorage>().StartTransaction(&holder);
    Facebook().AcceptGift("1");
    game.Run(5);
    Restart();
    Facebook().AcceptGift("1");
    EXPECT_EQ(Coins(), gift_coins);
}

} // namespace
} // namespace social::facebook
