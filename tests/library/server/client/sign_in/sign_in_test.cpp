/*
 * Drives a complete client on invented time against an in-process backend and checks how it signs
 * in: on its own at the start, through a manager asked for one type, or through a linked network.
 * Most checks compare three things: what the client reports, how many sign-in calls the backend
 * counted, and the parameters it last received. The backend and the settings live in the device
 * and outlast its starts, while each start builds a new client from the builder. A changed set_up
 * or config therefore has no effect until the next Start.
 */
#include <gmock/gmock.h>

#include "library/server/client/sign_in/authorization_manager.h"
#include "library/server/client/sign_in/linking_info.h"
#include "library/server/client/storage.h"
#include "tests/library/server/client/test_client.h"

namespace server {
namespace {

using engine::Dictionary;
using engine::TimeSpan;
using testing::EndsWith;
using testing::HasSubstr;

const std::string anonymous = "in.anonymous_authorization";

// Looks the manager up on each call, because a Start builds a new client and a reference kept from
// before would belong to the old one.
AuthorizationManager& ManagerOf(TestClient& device) { return device->AuthorizeService().GetAuthorizationManager(); }

TEST(ClientSignIn, HappensAutomaticallyAndRaisesItsEventsInOrder) {
    TestClient device;
    const auto parked = device.RequestWithSession().RunRequest();
    std::vector<std::string> told;
    // RequestData shows whether the parked request has been let go. It must still be empty when
    // the ids change and filled when the session is announced, so listeners hear of a new player
    // before the waiting request leaves.
    const auto ids = device->UserInfo().Changed.Subscribe(
        [&](const UserInfoChanges&) { told.push_back(parked->RequestData() ? "ids too late" : "ids"); });
    const auto session = device->AuthorizeService().OnAuthorizeComplete.Subscribe(
        [&](const AuthInfo&) { told.push_back(parked->RequestData() ? "session" : "session too early"); });

    device.Run(0.25f);
    EXPECT_THAT(told, testing::ElementsAre("ids", "session"));
    // An ASSERT, since the next check dereferences the response.
    ASSERT_TRUE(parked->Response());
    EXPECT_FALSE(parked->Response()->IsError());
    EXPECT_EQ(device.backend.Count(anonymous), 1);
    // The device id "phone" is added behind the one token that was set, "shared". The match stops
    // after the tokens and leaves the other device fields open.
    EXPECT_THAT(device.Sent(anonymous),
                testing::StartsWith(R"({"user_data":false,"device":{"uid":"phone","tokens":["shared","phone"],)"));
}

TEST(ClientSignIn, TheNextStartRenewsTheSessionOnlyWhenItMust) {
    // sign_ins counts both starts together: 1 means the stored session was used again, 2 that it
    // was renewed. A life time of 86400 seconds is 24 hours, so 23 hours later the session still
    // holds and 25 hours later it does not. Zero renews it at the next start, and -1 keeps it even
    // after 9000 hours.
    const struct {
        const char* what;
        int life_time, hours_later;
        std::function<void(RlvClientBuilder&)> change;
        int sign_ins;
    } cases[]{
        {"young", 86400, 23, {}, 1},
        {"old", 86400, 25, {}, 2},
        {"no life time", 0, 0, {}, 2},
        {"for ever", -1, 9000, {}, 1},
        {"new version", -1, 0, [](RlvClientBuilder& builder) { builder.Parameters().SetAppVersion("9.0"); }, 2},
        {"changed device", -1, 0, [](RlvClientBuilder& builder) { builder.Parameters().SetAdjustId("new"); }, 2},
    };
    for (const auto& [what, life_time, hours_later, change, sign_ins] : cases) {
        Config config;
        config.life_time_authorize_data_in_sec = life_time;
        TestClient device({}, config);
        device.SignIn();
        const std::string player = device->UserInfo().GetGlobalUserId();
        device.Kill();
        // The clock moves while no client is running, so the new one finds the session already
        // aged when it loads it.
        device.SetTime(engine::Clock::UtcNow() + TimeSpan::Hours(hours_later));
        device.set_up = change;
        device.Start();
        // Checked before time runs on: even a session due for renewal counts as authorized right
        // after the start. The renewal comes during the three seconds below.
        EXPECT_TRUE(device->AuthorizeService().Info().IsAuthorized()) << what;
        device.Run(3);
        EXPECT_EQ(device.backend.Count(anonymous), sign_ins) << what;
        EXPECT_EQ(device->UserInfo().GetGlobalUserId(), player) << what;
    }
}

// After each kind of damage the client must still serve a request, find the same player again and
// claim no linked network.
TEST(ClientSignIn, WhatIsDamagedOrWasNeverWrittenIsAskedForAgain) {
    const struct {
        const char *child, *key, *value;
    } cases[]{{Paths::authorization, SaveKeys::auth_sid, "\x01\n"},
              {Paths::authorization, SaveKeys::auth_sid, "unknown"},
              {Paths::authorization, SaveKeys::auth_last_time, "yesterday"},
              {Paths::authorization, SaveKeys::auth_link_info, "{\"face"},
              {Paths::user, SaveKeys::global_user_id, ""}};
    for (const auto& [child, key, value] : cases) {
        SCOPED_TRACE(key);
        engine::LogCapture console;
        TestClient device;
        device.SignIn();
        const std::string player = device->UserInfo().GetGlobalUserId();
        device.Kill();
        // Written between Kill and Start, when no client is running that could write over it.
        DataStorageManager(false, Backend::address).Child(child).Save(key, value);
        device.Start();
        EXPECT_FALSE(device.ResponseTo(device.RequestWithSession().RunRequest()).IsError());
        EXPECT_EQ(device->UserInfo().GetGlobalUserId(), player);
        // The fallback lets two outcomes pass: no linking info at all, and linking info that names
        // no network.
        EXPECT_FALSE(device->AuthorizeService().Info().LinkInfo().value_or(NetworksData()).IsAny());
    }
}

// The profile would take the next player's progress for that of the last one.
TEST(ClientSignIn, AKillBeforeTheIdsWereWrittenDoesNotMixTwoPlayers) {
    TestClient device;
    device.SignIn();
    const auto user = [] { return DataStorageManager(false, Backend::address).Child(Paths::user); };
    std::map<std::string, std::string> ids{{SaveKeys::global_user_id, ""}, {SaveKeys::session_of_user, ""}};
    // Remembers the ids of the first player before the Facebook sign-in replaces them.
    for (auto& [key, id] : ids) id = user().Load(key);
    // The backend files the account under a fingerprint of the token, not the token itself.
    // Planting it makes the Facebook sign-in lead to another player, "mara".
    device.backend.GetState().Change("accounts")["facebook:" + stand_ins::backend::Fingerprint("token")] = "mara";
    device->Parameters().SetFacebookToken("token");
    EXPECT_TRUE(device.Await(device->AuthorizeService().FacebookAuthorize()).is_authorized);
    ASSERT_EQ(device->UserInfo().GetGlobalUserId(), "mara");

    device.Kill();
    // Puts back just the two user entries, while the authorization data stays that of "mara". This
    // is the state a kill leaves when it falls between the two writes, and the client must settle
    // on the player of the session.
    for (const auto& [key, id] : ids) user().Save(key, id);
    device.Start();
    device.SignIn();
    EXPECT_EQ(device->UserInfo().GetGlobalUserId(), "mara");
}

TEST(ClientSignIn, AnotherServerKnowsNothingOfThePlayer) {
    TestClient device;
    device.SignIn();
    // Runs after the default address was set on the builder, and so replaces it.
    device.set_up = [](RlvClientBuilder& builder) { builder.SetServerUrl("https://other.invalid"); };
    device.Start();
    // Both checks come before time runs, so they show what was loaded for the new address and not
    // the outcome of a fresh sign-in.
    EXPECT_FALSE(device->AuthorizeService().Info().IsAuthorized());
    EXPECT_EQ(device->UserInfo().GetGlobalUserId(), "");
}

TEST(ClientSignIn, WaitsForTheIdsOfTheDeviceAndFollowsThem) {
    TestClient device([](RlvClientBuilder& builder) { builder.Parameters().SetAppsFlyerId(""); });
    device.Run(5);
    EXPECT_EQ(device.backend.Count(anonymous), 0);
    // Asking again for the type already under way gives back the same source, while another type
    // is refused at once, without any time passing.
    EXPECT_EQ(ManagerOf(device).SignIn(AuthType::Anonymous), ManagerOf(device).SignIn(AuthType::Anonymous));
    EXPECT_EQ(ManagerOf(device).SignIn(AuthType::Google)->GetData().error, TypeAuthError::OtherAuthorizeRun);

    device->Parameters().SetAppsFlyerId("late");
    device->Parameters().SetDeviceTokens({"later still"});
    device.SignIn();
    EXPECT_EQ(device.backend.Count(anonymous), 1);
    device.Run(5);
    // The second sign-in comes unasked and carries the new token. Setting tokens adds to the known
    // ones: "shared" stays in front, "later still" follows, and the device id closes the list.
    EXPECT_EQ(device.backend.Count(anonymous), 2);
    EXPECT_THAT(device.Sent(anonymous), HasSubstr(R"("tokens":["shared","later still","phone"])"));

    // "shared" is known already, so this list must not start another sign-in.
    device->Parameters().SetDeviceTokens({"", "shared"});
    EXPECT_FALSE(device->AuthorizeService().IsProcessAuthorize());
    device->Parameters().SetDeviceTokens({});
    EXPECT_EQ(ManagerOf(device).SignIn(AuthType::Google)->GetData().error, TypeAuthError::DeviceNotActual);
}

TEST(ClientSignIn, SomeAnswersEndAllSignInsOfTheRun) {
    // Each case spoils an answer that would otherwise succeed. The first four errors block further
    // sign-ins until the next start; the last, with rc 7, is a plain refusal after which another
    // attempt may succeed. The message is the end of the reported text, where each bad field is
    // followed by a comma, as in "keys:Sid,Networks,".
    const struct {
        std::function<void(Dictionary&)> change;
        TypeAuthError error;
        const char* message;
    } cases[]{
        {[](Dictionary& answer) { answer["rc"] = 2; }, TypeAuthError::LowVersion, ""},
        {[](Dictionary& answer) { answer["type"] = ""; }, TypeAuthError::ParseResponse,
         "AuthorizeResponseModel not valid"},
        {[](Dictionary& answer) { answer["sid"] = "", answer.Remove("networks"); }, TypeAuthError::ParseResponse,
         "keys:Sid,Networks,"},
        {[](Dictionary& answer) { answer["sid"] = "a\r\nb: c"; }, TypeAuthError::ParseResponse, "keys:Sid,"},
        {[](Dictionary& answer) { answer["rc"] = 7; }, TypeAuthError::None, ""},
    };
    for (const auto& [change, error, message] : cases) {
        TestClient device;
        auto changing = device.backend.Answering.Subscribe([&](const Call& call, Dictionary& answer) {
            if (call.name == anonymous) change(answer);
        });
        const AuthData refused = device.Await(ManagerOf(device).SignIn(AuthType::Anonymous));
        EXPECT_FALSE(refused.is_authorized);
        EXPECT_EQ(refused.error, error);
        EXPECT_THAT(refused.info.errorMessage, EndsWith(message));

        // From here the backend answers properly again, so a failure below can only come from the
        // client holding on to the earlier error.
        changing.End();
        EXPECT_EQ(device.Await(ManagerOf(device).SignIn(AuthType::Anonymous)).is_authorized,
                  error == TypeAuthError::None);
        device.Start();
        // The error outlives the restart and is cleared by the first successful sign-in.
        EXPECT_EQ(device->AuthorizeService().Info().GetError(), error);
        device.SignIn();
        EXPECT_EQ(device->AuthorizeService().Info().GetError(), TypeAuthError::None);
    }
}

TEST(ClientSignIn, EveryNetworkSendsItsOwnCredentials) {
    TestClient device([](RlvClientBuilder& builder) {
        builder.SetFirstAuthorize(true).SetHybridServerSystem(true);
        builder.Parameters().SetFacebookToken([] { return std::string("f"); }).SetAppleId("a").SetGoogleId("g");
        builder.Parameters().SetEmailLogin("Anna@Grove").SetEmailPassword("p");
    });
    device->Parameters().SetPlayGamesServicesId("c");
    AuthorizeService& service = device->AuthorizeService();
    // A network can be joined only after the first sign-in; before it the attempt fails at once.
    EXPECT_FALSE(service.IsCanAuthorizeToNetwork());
    EXPECT_TRUE(service.FacebookAuthorize()->IsFailed());
    device.SignIn();
    EXPECT_TRUE(service.IsCanAuthorizeToNetwork());

    // Nothing here registers the email account, so its sign-in is refused, but its credentials are
    // compared like the others. The login given as "Anna@Grove" has to arrive in lower case.
    const struct {
        AuthorizeService::NetworkSignIn (AuthorizeService::*sign_in)();
        std::string name, credentials;
        bool is_known = true;
    } cases[]{
        {&AuthorizeService::FacebookAuthorize, "in.facebook_authorization", R"("token":"f")"},
        {&AuthorizeService::AppleAuthorize, "in.apple_authorization", R"("apple_uid":"a")"},
        {&AuthorizeService::GoogleAuthorize, "in.google_authorization", R"("id_token":"g","sandbox":false)"},
        {&AuthorizeService::PlayGamesServicesAuthorize, "in.google_play_games_services_authorization",
         R"("auth_code":"c")"},
        {&AuthorizeService::EmailAuthorize, "in.email_authorization", R"("email":"anna@grove","password":"p")", false},
    };
    for (const auto& [sign_in, name, credentials, is_known] : cases) {
        EXPECT_EQ(device.Await((service.*sign_in)()).is_authorized, is_known) << name;
        // The leading brace closes the object before the credentials. For Apple the parameters end
        // in },"apple_uid":"a","is_first":true,"type":"in.apple_authorization"}.
        EXPECT_THAT(device.Sent(name), EndsWith("}," + credentials + R"(,"is_first":true,"type":")" + name + "\"}"));
    }
    EXPECT_EQ(service.Info().LinkInfo()->ToString(), R"({"facebook":true,"apple":true,"google":true,"email":false})");
    // False again once Facebook, Apple and Google are linked, although email is not.
    EXPECT_FALSE(service.IsCanAuthorizeToNetwork());
}

TEST(ClientSignIn, FieldsMissingInAnAnswerStayAndEmptyOnesAreCleared) {
    TestClient device;
    device.ChangeAnswers(
        anonymous,
        {{"email", "anna@grove"}, {"networks", Dictionary{{"email", true}}}, {"recommended_version", "3.3"}});
    device.SignIn();
    std::vector<UserInfoChanges> told;
    const auto listening =
        device->UserInfo().Changed.Subscribe([&](const UserInfoChanges& changes) { told.push_back(changes); });

    // Replaces the earlier entries for this call; null plays the part of a missing field. The
    // sign-in must still succeed, keep the email link and report no change.
    device.ChangeAnswers(anonymous, {{"email", nullptr},
                                     {"networks", nullptr},
                                     {"user", nullptr},
                                     {"signature", nullptr},
                                     {"profile_game_data_hash", nullptr},
                                     {"recommended_version", nullptr}});
    EXPECT_TRUE(device.Await(ManagerOf(device).SignIn(AuthType::Anonymous)).is_authorized);
    EXPECT_TRUE(told.empty());
    EXPECT_TRUE(device->AuthorizeService().Info().LinkInfo()->email);

    // Now the backend's own email and networks come through again. They are empty for this player,
    // so the email is reported as changed and the link disappears.
    device.ChangeAnswers(anonymous, {{"recommended_version", "3.3"}});
    device.Await(ManagerOf(device).SignIn(AuthType::Anonymous));
    EXPECT_THAT(told, testing::ElementsAre(UserInfoChanges{.IsChangeEmail = true}));
    EXPECT_FALSE(device->AuthorizeService().Info().LinkInfo()->IsAny());

    device.Start();
    EXPECT_EQ(device->AuthorizeService().Info().GetRecommendedVersion(), "3.3");
    // The recommendation survives a restart, but is dropped once the app itself has version 3.3.
    device.set_up = [](RlvClientBuilder& builder) { builder.Parameters().SetAppVersion("3.3"); };
    device.Start();
    EXPECT_EQ(device->AuthorizeService().Info().GetRecommendedVersion(), "");
}

TEST(ClientSignIn, RequestsGoOnAfterASignInThatWasStoppedOrTimedOut) {
    for (const bool is_stopped : {true, false}) {
        TestClient device;
        device.SignIn();
        // Only the Facebook call goes unanswered, so the parked request is held up by the running
        // sign-in and not by its own call.
        device.backend.SetTrouble({.fault = Fault::Silent, .only = "in.facebook_authorization"});
        const auto sign_in = ManagerOf(device).SignIn(AuthType::Facebook);
        const auto parked = device.RequestWithSession().RunRequest();
        device.Run(1);
        EXPECT_FALSE(parked->Response());
        if (is_stopped) sign_in->Stop();
        // Allows 17 seconds, which must cover the timeout of the sign-in when nobody stops it. The
        // old session then serves the parked request.
        ASSERT_TRUE(device.RunUntil([&] { return parked->Response() != nullptr; }, 17));
        EXPECT_FALSE(parked->Response()->IsError());
        EXPECT_FALSE(sign_in->GetData().is_authorized);
    }
}

TEST(ClientSignIn, TheLinkingInfoNamesTheNetwork) {
    engine::LogCapture console;
    TestClient device;
    const std::pair<const char*, std::optional<AuthType>> cases[]{
        {"", AuthType::Anonymous}, {"email", AuthType::Email}, {"pigeon", {}}};
    for (const auto& [text, type] : cases) {
        device.ChangeAnswers("in.get_linking_info", {{"link_type", text}});
        LinkingInfoRequest request(device.Client());
        request.Start();
        ASSERT_TRUE(device.RunUntil([&] { return request.IsCompleted(); }));
        // A failed request counts as no type, so link_type is read only after success. "pigeon"
        // must end this way and log one error.
        EXPECT_EQ(request.IsSuccess() ? std::optional(request.link_type) : std::nullopt, type);
    }
    EXPECT_EQ(console.Count(engine::LogChannel::Error, "unknown type(pigeon)"), 1);
}

} // namespace
} // namespace server
