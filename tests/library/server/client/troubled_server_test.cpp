// The whole client against a backend that goes wrong, inside the program and over real HTTP.
#include <gmock/gmock.h>

#include <random>

#include "library/server/client/email/email_service.h"
#include "library/server/client/services/removal.h"
#include "library/server/client/sign_in/authorization_manager.h"
#include "tests/first_seed.h"
#include "tests/library/server/client/test_client.h"
#include "tests/stand_ins/backend/served_backend.h"

namespace server {
namespace {

using engine::Waits;
using http::TypeRequestError;
using stand_ins::backend::ServedBackend;

// The full call names as the backend counts them; the second is what RequestWithSession sends.
const std::string sign_in = "in.anonymous_authorization", with_session = "in.set_locale";

enum class Way { InProcess, OverHttp };

// A device that reaches its backend either inside the program or through a real HTTP server. The
// base has already started a client on the in-process address before the members here exist, so
// the HTTP way changes the address in the constructor body and starts again.
struct Connected : TestClient {
    explicit Connected(Way way) : way(way) {
        if (way == Way::InProcess) return;
        set_up = [this](RlvClientBuilder& builder) { builder.SetServerUrl(served.Address()); };
        Start();
    }
    ~Connected() {
        // Members are destroyed before the base, so the client has to stop here, while the servers
        // it talks to still exist.
        Kill();
        // The Redirection fault points to this host. A request arriving here would mean that the
        // client had followed it and taken its data elsewhere.
        EXPECT_TRUE(other_host.Requests().empty());
    }

    // Sends the request, and runs until the next call of the name has met the fault.
    void Suffer(Fault fault, const std::string& name, http::IHttpRequest& request) {
        const int before = backend.Count(name);
        // Hits one call only, so a repeat of the same call gets a proper answer.
        backend.SetTrouble({.fault = fault, .only = name, .times = 1, .location = other_host.Address()});
        // Only now: over a socket it may arrive at once.
        request.Send();
        if (way == Way::InProcess || fault != Fault::Silent) {
            EXPECT_TRUE(RunUntil([&] { return backend.Count(name) > before; }));
            return;
        }

        // Invented time stands still for a real answer, so for one that never comes it has to be let go.
        Waits::SetJobs(Waits::Jobs::OnThreads);
        while (backend.Count(name) == before) World().Step(0);
        // Long enough for the request to reach its own timeout. The connection is dropped only
        // afterwards, because an earlier hang-up could be reported as a different error than
        // Timeout.
        Run(7.5f);
        served.HangUp();
        Waits::SetJobs(Waits::Jobs::Inline);
    }

    Way way;
    ServedBackend served{backend};
    // Declared before the host that is built from it.
    Backend other_backend{};
    ServedBackend other_host{other_backend};
};

struct FaultCase {
    Fault fault;
    TypeRequestError error;
    // An answer came with the status 200, and made no sense.
    bool is_unreadable = false;
};
// The error a request ends with when it is not repeated. Pages and broken JSON arrive with status
// 200 and fail only when read, hence DataError. A redirection is not followed and counts as a
// server error, while an answer that is too large ends like a broken connection.
constexpr FaultCase faults[]{
    {Fault::Absent, TypeRequestError::WebError},
    {Fault::Silent, TypeRequestError::Timeout},
    {Fault::Cut, TypeRequestError::WebError},
    {Fault::InternalError, TypeRequestError::ServerError},
    {Fault::NotFound, TypeRequestError::ServerError},
    {Fault::LoginPage, TypeRequestError::DataError, true},
    {Fault::BrokenJson, TypeRequestError::DataError, true},
    {Fault::Huge, TypeRequestError::WebError},
    {Fault::Redirection, TypeRequestError::ServerError},
};

// Runs each of its tests once per way.
class TroubledServer : public testing::TestWithParam<Way> {
    engine::LogCapture console_;
};
INSTANTIATE_TEST_SUITE_P(Client, TroubledServer, testing::Values(Way::InProcess, Way::OverHttp));

TEST_P(TroubledServer, ASessionServesExpiresAndOutlivesARestart) {
    Connected device(GetParam());
    EXPECT_FALSE(device.ResponseTo(device.RequestWithSession().RunRequest()).IsError());
    const std::string player = device->UserInfo().GetGlobalUserId(),
                      first_sid = device->AuthorizeService().Info().Sid();
    EXPECT_NE(player, "");

    device.backend.ExpireSessions();
    EXPECT_FALSE(device.ResponseTo(device.RequestWithSession().RunRequest()).IsError());
    EXPECT_NE(device->AuthorizeService().Info().Sid(), first_sid);
    // One call before the sessions expired, one refused for its old sid, and one repeated after
    // the new sign-in.
    EXPECT_EQ(device.backend.Count(with_session), 3);

    device.Kill();
    device.Start();
    EXPECT_EQ(device->UserInfo().GetGlobalUserId(), player);
    EXPECT_FALSE(device.ResponseTo(device.RequestWithSession().RunRequest()).IsError());
    // Still the two sign-ins from before the kill: the restarted client went on with the stored
    // session.
    EXPECT_EQ(device.backend.Count(sign_in), 2);
    // Makes sure the HTTP variant really went through the server and the other did not.
    EXPECT_EQ(device.served.Requests().empty(), GetParam() == Way::InProcess);
}

TEST_P(TroubledServer, ASignInIsRepeatedUnlessItsAnswerMakesNoSense) {
    for (const auto& [fault, error, is_unreadable] : faults) {
        SCOPED_TRACE(engine::ToText(fault));
        Connected device(GetParam());
        // Only built here; Suffer sends it once the fault is in place, and it has to wait for the
        // sign-in that meets the fault.
        auto parked = device.RequestWithSession().Build();
        device.Suffer(fault, sign_in, *parked);
        if (is_unreadable) {
            // An unreadable answer ends the sign-ins of this run, so 20 more seconds must bring no
            // second call. Only a restart helps, and the request has to be made anew for the new
            // client.
            device.Run(20);
            EXPECT_EQ(device->AuthorizeService().Info().GetError(), TypeAuthError::ParseResponse);
            EXPECT_EQ(device.backend.Count(sign_in), 1);
            device.Start();
            parked = device.RequestWithSession().RunRequest();
        }
        EXPECT_FALSE(device.ResponseTo(parked).IsError());
        // Both paths end with two sign-ins, the spoiled one and the good one. The request itself
        // went out once, as it never leaves without a session.
        EXPECT_EQ(device.backend.Count(sign_in), 2);
        EXPECT_EQ(device.backend.Count(with_session), 1);
    }
}

TEST_P(TroubledServer, ARequestIsRepeatedOnlyWhenItMayBe) {
    for (const auto& [fault, error, is_unreadable] : faults)
        for (const int repeats : {0, 1}) {
            SCOPED_TRACE(engine::ToText(fault) + " " + engine::ToText(repeats));
            Connected device(GetParam());
            device.SignIn();
            const auto request = device.RequestWithSession().RepeatWhileAnyError(repeats).Build();
            device.Suffer(fault, with_session, *request);

            // To the layer that repeats, a status of 200 is no error.
            const bool is_repeated = repeats > 0 && !is_unreadable;
            // With one repeat allowed, the second call finds the fault used up and succeeds.
            // Without it, or after an unreadable answer, the error of the table reaches the
            // caller.
            EXPECT_EQ(device.ResponseTo(request).GetTypeError(), is_repeated ? TypeRequestError::None : error);
            // Leaves time for an unwanted repeat to show up in the count.
            device.Run(5);
            EXPECT_EQ(device.backend.Count(with_session), is_repeated ? 2 : 1);
            EXPECT_FALSE(device.ResponseTo(device.RequestWithSession().RunRequest()).IsError());
            // None of the faults may cost the session: the next request works without another
            // sign-in.
            EXPECT_EQ(device.backend.Count(sign_in), 1);
        }
}

TEST(ClientOutage, ARefusedConnectionIsAWebErrorThatPasses) {
    Connected device(Way::OverHttp);
    device.SignIn();
    device.served.Close();
    // Both meet the closed server: the first gives up with a network error, the other keeps trying
    // until the server is open again.
    const auto once = device.RequestWithSession().RunRequest(),
               patient = device.RequestWithSession().RepeatWhileWebError(http::unlimited).RunRequest();
    EXPECT_EQ(device.ResponseTo(once).Info.subtypeError, http::SubtypeRequestError::NetworkError);
    // Asks for a new session while no server can be reached, so the next request has to wait for
    // it.
    device->AuthorizeService().UpdateSid();
    const auto parked = device.RequestWithSession().RunRequest();
    device.Run(3);
    EXPECT_EQ(device.backend.Count(with_session), 0);

    device.served.Open();
    EXPECT_FALSE(device.ResponseTo(patient).IsError());
    EXPECT_FALSE(device.ResponseTo(parked).IsError());
    // The sign-in at the beginning and the one UpdateSid asked for.
    EXPECT_EQ(device.backend.Count(sign_in), 2);
}

TEST(ClientOutage, AllGoesOnWhenTheServerIsBack) {
    for (const Fault fault : {Fault::Absent, Fault::Silent, Fault::InternalError}) {
        TestClient device;
        // No call name is given, so the sign-in is hit as well as the request that waits for it.
        device.backend.SetTrouble({.fault = fault});
        const auto parked = device.RequestWithSession().RunRequest();
        device.Run(200);
        EXPECT_FALSE(parked->Response());
        device.backend.SetTrouble({});
        // The 70 seconds must cover the longest pause before the client tries again.
        EXPECT_TRUE(device.RunUntil([&] { return parked->Response() != nullptr; }, 70)) << engine::ToText(fault);
        // Calls that meet a fault are counted too, so a count of 1 after 200 seconds of outage
        // means the client did not send its sign-in over and over.
        EXPECT_EQ(device.backend.Count(sign_in), 1);
        EXPECT_EQ(device.backend.Count(with_session), 1);
    }
}

// Lets random deeds strike between steps and inside the client's own callbacks, with restarts in
// between, then ends the disturbance and checks that all requests have completed and been
// released. The seed is printed with a failure, so that the same run can be repeated.
TEST(ClientOutage, WhateverHappensEveryRequestEndsOnceAndNothingIsLeft) {
    const unsigned seed = FirstSeed();
    SCOPED_TRACE("seed " + std::to_string(seed));
    std::mt19937 random(seed);
    const auto one_in = [&](unsigned count) { return random() % count == 0; };
    TestClient device([](RlvClientBuilder& builder) {
        builder.SetLoggerFilter(core::logging::FilterState::Critical).Parameters().SetFacebookToken("token");
    });

    // Goes up when a request is made and down when it completes. One that never ends leaves it
    // above zero, one that ends twice takes it below.
    int open_requests = 0;
    bool is_calm = false;
    // Weak pointers, so that the test keeps no request alive and can see at the end whether the
    // client let go. "asked" holds the requests made here, "made" the inner ones the client
    // creates for them.
    std::vector<std::weak_ptr<http::IHttpRequest>> asked, made;
    std::shared_ptr<core::tasks::IDataSource<AuthData>> last_sign_in;
    // Still empty here, because the handlers in ask need it and the deeds need ask. All capture it
    // by reference and see the function assigned below.
    std::function<void()> meddle;
    const auto ask = [&] {
        auto builder = device.RequestWithSession();
        // Draws -1, 0 or 1 repeats and a timeout of 0 to 3. The cast comes before the subtraction,
        // as an unsigned 0 - 1 would wrap around.
        builder.RepeatWhileAnyError(int(random() % 3) - 1).SetGlobalTimeoutInSeconds(int(random() % 4));
        builder.AddHandler([&](const http::HttpResponse&) { meddle(); });
        builder.OnRequestComplete([&](const http::HttpResponse&) { --open_requests, meddle(); });
        // Counted before Send, which may complete the request and count it down before it returns.
        ++open_requests;
        const auto request = builder.Build();
        asked.push_back(request);
        request->Send();
    };
    // The choices leave room for recovery: a refusal with rc 7 does not block later sign-ins, and
    // faults are drawn from those numbered below LoginPage, whose unreadable answer would end the
    // sign-ins of the run.
    const std::function<void()> deeds[]{
        ask,
        [&] {
            // The lock gives null for a request that is already gone.
            const auto request = asked.empty() ? nullptr : asked[random() % asked.size()].lock();
            if (request) request->StopSend();
        },
        [&] {
            AuthorizationManager& manager = device->AuthorizeService().GetAuthorizationManager();
            last_sign_in = manager.SignIn(one_in(2) ? AuthType::Facebook : AuthType::Anonymous);
        },
        [&] {
            // The source is taken out of the variable first, because stopping it can set off
            // meddle, which may start or end another sign-in.
            if (const auto ended = std::exchange(last_sign_in, nullptr)) one_in(2) ? ended->Stop() : ended->Dispose();
        },
        [&] { device->AuthorizeService().ClearAuthInfo(); },
        [&] { device->Parameters().SetAppsFlyerId(one_in(4) ? "" : std::to_string(random())); },
        [&] { device.backend.ExpireSessions(); },
        [&] { device.ChangeAnswers(sign_in, one_in(3) ? engine::Dictionary{{"rc", 7}} : engine::Dictionary()); },
        [&] { device.backend.SetTrouble({.fault = Fault(random() % int(Fault::LoginPage)), .times = 2}); },
        [&] { engine::device::SetReachability(engine::device::Reachability(one_in(8) ? 0 : 1)); }};
    meddle = [&] {
        // The coin toss also keeps short the chains in which a deed triggers a callback and the
        // callback another deed.
        if (!is_calm && one_in(2)) deeds[random() % std::size(deeds)]();
    };

    engine::Subscriptions listening;
    // Has to run after each Start, since the subscriptions belong to the client that was running
    // when they were made.
    const auto listen = [&] {
        listening += device->AuthorizeService().OnAuthorizeComplete.Subscribe([&](const AuthInfo&) { meddle(); });
        listening += device->UserInfo().Changed.Subscribe([&](const UserInfoChanges&) { meddle(); });
        listening += device->NetworkObserver().Server().ChangeState.Subscribe(meddle);
        listening += device->RequestManager().OnCreateRequest.Subscribe(
            [&](http::IHttpRequest&, http::IHttpRequest& inner) { made.push_back(inner.weak_from_this()), meddle(); });
    };
    listen();
    for (int step = 0; step < (LONG_RUNS ? 30'000 : 1500); ++step) {
        if (one_in(300)) {
            one_in(2) ? device.Kill() : device.Close();
            // Requests of the client that just ended are no longer waited for, so the count begins
            // again.
            open_requests = 0;
            device.Start();
            listen();
        }
        if (one_in(6)) ask();
        meddle();
        device.Step();
        device.World().Step(one_in(4) ? 1 : 0);
    }

    // Set first, so that the cleaning up below triggers no new deeds.
    is_calm = true;
    last_sign_in = nullptr;
    device.backend.SetTrouble({});
    // Replaces a refusal that a deed may have left in the answers.
    device.ChangeAnswers(sign_in, {});
    engine::device::SetReachability(engine::device::Reachability::LocalNetwork);
    // The sign-in waits for this id, and a deed may have taken it away.
    device->Parameters().SetAppsFlyerId("last");
    // Ten minutes in steps of one second, for the remaining repeats, timeouts and sign-ins to
    // finish.
    for (int second = 0; second < 600; ++second) device.World().Step(1);
    EXPECT_EQ(open_requests, 0);
    for (const auto& requests : {asked, made})
        EXPECT_TRUE(std::ranges::all_of(requests, [](const auto& request) { return request.expired(); }));
}

TEST(ClientLog, HoldsNoSecretAtAnyLevel) {
    engine::LogCapture console;
    Config config;
    config.remove_profile_secret = "secret-shared";
    TestClient device({}, config);
    // The planted secrets share the prefix "secret-", and "anna" finds the address in whatever
    // form it is logged. Session ids and keys are made during the run, so the listener collects
    // them as they pass.
    std::vector<std::string> secrets{"secret-", "anna"};
    const auto listening = device.backend.Answering.Subscribe([&](const Call& call, engine::Dictionary& answer) {
        if (answer.Has("sid")) secrets.push_back(answer["sid"].As<std::string>());
        if (call.parameters.Has("key")) secrets.push_back(call.Text("key"));
    });
    device.SignIn();

    AuthorizeService& service = device->AuthorizeService();
    RequestParameters& parameters = device->Parameters();
    parameters.SetFacebookToken("secret-facebook");
    parameters.SetAppleId("secret-apple");
    parameters.SetGoogleId("secret-google");
    parameters.SetPlayGamesServicesId("secret-games");
    parameters.SetEmailLogin("anna@grove");
    parameters.SetEmailPassword("secret-password");
    // Registers the account, without which the email sign-in in the loop would be refused.
    device.Await(service.EmailServices().EmailRegistration("anna@grove", "secret-password"));
    for (const AuthType type :
         {AuthType::Facebook, AuthType::Apple, AuthType::Google, AuthType::PlayGamesServices, AuthType::Email})
        EXPECT_TRUE(device.Await(service.GetAuthorizationManager().SignIn(type)).is_authorized);
    device.Await(service.EmailServices().ChangePassword("secret-password", "secret-new"));
    device.Await(service.EmailServices().ConfirmResetPassword("anna@grove", "secret-newer", "secret-code"));
    device.backend.ExpireSessions();
    device.ResponseTo(device.RequestWithSession().RunRequest());
    device.Start();
    device.Await(device->RemoveUser().RemoveUser(1));
    // A backend may name the address under any key, and in its refusals.
    device.ChangeAnswers(sign_in, {{"rc", 7}, {"message", "anna@grove is banned"}, {"user", "anna@grove"}});
    device.Await(device->AuthorizeService().GetAuthorizationManager().SignIn(AuthType::Anonymous));
    // An answer that is cut off or does not fit is no less secret.
    device.ChangeAnswers(sign_in, {{"networks", 7}, {"email", "anna@grove"}});
    device.Await(device->AuthorizeService().GetAuthorizationManager().SignIn(AuthType::Anonymous));
    // The answer that did not fit has ended the sign-ins of that run, so the broken JSON needs a
    // new start to be met.
    device.Start();
    device.backend.SetTrouble({.fault = Fault::BrokenJson, .only = sign_in});
    device.Run(2);

    std::string all = device.log->text;
    for (const engine::LogLine& line : console.Lines()) all += line.text;
    // The field name must be present, which shows that the parameters were logged at all; in an
    // empty log the search below would prove nothing.
    EXPECT_THAT(all, testing::HasSubstr("\"password\""));
    // Two entries are fixed, so more than ten means the listener really gathered ids and keys.
    EXPECT_GT(secrets.size(), 10u);
    for (const std::string& secret : secrets)
        if (const std::size_t place = all.find(secret); place != all.npos)
            ADD_FAILURE() << secret << " in " << all.substr(place - 200, 300);
}

TEST(ClientLog, TracesEveryAttemptUnlessThatIsSwitchedOff) {
    for (const bool traces : {true, false}) {
        TestClient device([=](RlvClientBuilder& builder) { builder.ActiveAnalytic(traces); });
        device.SignIn();
        // Drops what the sign-in logged, so that only the request below is counted.
        device.log->text.clear();
        // Two silent calls and two allowed repeats give one first attempt, two repeats, two
        // timeouts and one success, which are the counts expected with tracing on.
        device.backend.SetTrouble({.fault = Fault::Silent, .only = with_session, .times = 2});
        auto protocol = device->CreateBuilderProtocolWithDictionaryResponse();
        protocol.SetTypeRequest(with_session).SetAuthorizeRequire().AddParameter("locale", "en");
        device.ResponseTo(
            device->RequestManager().CreateRequestBuilder(protocol.Build()).RepeatWhileAnyError(2).RunRequest());
        EXPECT_EQ(device.Logged("[FirstCreateRequest][in.set_locale]"), traces ? 1 : 0);
        EXPECT_EQ(device.Logged("[RepeatCreateRequest][in.set_locale]"), traces ? 2 : 0);
        EXPECT_EQ(device.Logged("[in.set_locale][Fail(Timeout)]"), traces ? 2 : 0);
        EXPECT_EQ(device.Logged("[in.set_locale][Success]"), traces ? 1 : 0);
    }
}

} // namespace
} // namespace server
