/*
 * Drives the Facebook login and the login manager against a scripted SDK. Build creates the
 * manager first, publishes it in the shared parameters and then begins the Facebook module, whose
 * login the tests fetch back from the manager. A test sets fields of the SDK or the config, starts
 * an attempt and lets the device run for some seconds, since the attempts advance only with that
 * time. Outcome then gives the player's name or the error, and the SDK's list of calls tells
 * whether a dialog, a token refresh or a graph request was needed to get there.
 */
#include <thread>

#include "library/accounts/facebook_login/logins.h"
#include "library/accounts/facebook_login/module.h"
#include "tests/library/core/modules/module_test.h"

namespace accounts::facebook_login {
namespace {

using namespace core::modules;
using engine::Task;
using testing::HasSubstr;

// A social network that answers as its fields say, and lists the calls that show a dialog or need the network.
struct ScriptedSdk final : IFacebookSdk {
    Task<> Init() override { co_await engine::NextFrame(); }
    bool IsInitialized() const override { return is_initialized; }
    void ActivateApp() override { ++activations; }
    bool IsLoggedIn() const override { return is_logged_in; }
    std::optional<AccessToken> CurrentAccessToken() const override { return current_token; }
    Login LogInWithReadPermissions(std::vector<std::string>) override { return Dialog("dialog "); }
    Login LoginWithTrackingPreference(std::vector<std::string>) override { return Dialog("tracking dialog "); }
    // The call is listed before the wait and the result is read after it, so a test can see a
    // dialog that has not answered yet. The SDK counts as logged in even when the scripted result
    // is a failure.
    Login Dialog(const char* name) {
        calls += name;
        co_await engine::RealSeconds(seconds_of_dialog);
        is_logged_in = true;
        co_return dialog;
    }
    Login RefreshCurrentAccessToken() override {
        calls += "refresh ";
        return refresh;
    }
    void LogOut() override { is_logged_in = false; }
    std::optional<Profile> CurrentProfile() const override { return profile; }
    Task<GraphResult> API(std::string, Method) override {
        calls += "graph ";
        co_await engine::RealSeconds(seconds_of_graph);
        co_return graph;
    }
    Task<std::string> AppRequest(Request) override { return ""; }

    // Unless a test gives another end, the token lasts until the last possible date and so does
    // not expire.
    static AccessToken Token(engine::DateTime end = engine::DateTime::Last()) { return {"secret-token", end, "7"}; }
    bool is_initialized = true, is_logged_in = false;
    std::optional<AccessToken> current_token = Token();
    // The refresh starts as a copy of the dialog's result, which is why dialog has to be declared
    // before it. Changing one later leaves the other as it was.
    std::optional<LoginResult> dialog = LoginResult{.access_token = Token()}, refresh = dialog;
    std::optional<Profile> profile = Profile{"7", "Ann Cached", "ann@mail.invalid", "cached.png"};
    GraphResult graph{.raw_result = R"({"id": "7", "name": "Ann Asked", "picture": {"data": {"url": "asked.png"}}})"};
    float seconds_of_dialog = 0, seconds_of_graph = 0;
    int activations = 0;
    std::string calls;
};

class Logins : public ModuleTest {
protected:
    // Builds the modules as a start of the program does. What they have stored before is kept.
    ILogin& Build() {
        // The condition reads has_consent each time it is asked, so a test can give consent while
        // the manager is already waiting.
        shared.SetParameter(keys::personal_consent_wait, [this] { return has_consent; });
        manager = Begin<LoginManagerController>()->GetModule();
        shared.SetParameter(typeid(ILoginManager), manager);
        Begin<FacebookController>([this](auto& builder) { builder.SetConfig(config).SetSdk(sdk); });
        // Calls made while the modules are being built are dropped; the tests count only what
        // follows.
        sdk.calls = "";
        return *LoginExtension::GetFacebook(*manager);
    }
    // The player's name, or the error.
    std::string Outcome(ILogin& login, float seconds = 1) {
        // An attempt still under way, or none at all, has no error yet and gives an empty string.
        device.Run(seconds);
        const LoginData data = login.GetData();
        return data.login_status == LoginStatus::Logged ? data.user_info.user_name : data.error_message;
    }
    std::string LogIn(ILogin& login, float seconds = 1) {
        login.Login();
        return Outcome(login, seconds);
    }

    ScriptedSdk sdk;
    Config config;
    bool has_consent = true;
    std::shared_ptr<ILoginManager> manager;
};

TEST_F(Logins, AStartRestoresALoginSilentlyOnceThereIsConsent) {
    ILogin& first = Build();
    // Nothing has been stored yet, so the start makes no attempt and leaves no error.
    EXPECT_EQ(Outcome(first), "");
    EXPECT_EQ(LogIn(first), "Ann Cached");
    EXPECT_EQ(sdk.calls, "dialog refresh ");

    has_consent = false;
    ILogin& second = Build();
    // Five seconds pass without consent, and the manager still waits instead of failing. Once
    // consent is there, the stored login comes back by a refresh alone, without a dialog.
    EXPECT_EQ(Outcome(second, 5), "");
    EXPECT_EQ(manager->GetState(), LoginManagerState::WaitConditions);
    has_consent = true;
    EXPECT_EQ(Outcome(second), "Ann Cached");
    EXPECT_EQ(sdk.calls, "refresh ");

    second.Logout();
    EXPECT_EQ(Outcome(second), "logout");
    EXPECT_FALSE(sdk.is_logged_in);
    // The logout also ends the restoring: the next start makes no attempt.
    EXPECT_EQ(Outcome(Build()), "");
    // Neither the token nor the player's name or mail address may reach the log.
    for (const char* const secret : {"secret-token", "Ann", "ann@"}) EXPECT_EQ(Logged(secret), 0) << secret;
}

TEST_F(Logins, OnlyAnAutomaticLoginFallsBackOnTheDialog) {
    // The SDK is not logged in here, so the silent attempt made at the start has nothing to go on
    // and fails without showing a dialog. With auto_login_on_start the same situation opens it.
    config.was_logged_early = true;
    EXPECT_EQ(Outcome(Build()), "Silent login failed.");
    config.auto_login_on_start = true;
    EXPECT_EQ(Outcome(Build()), "Ann Cached");
    EXPECT_EQ(sdk.calls, "dialog refresh ");
}

TEST_F(Logins, AnExpiredTokenIsRefreshedSilentlyOrReplacedByTheDialog) {
    sdk.is_logged_in = true;
    // A default DateTime lies in the past, so this token is expired from the beginning. The fake
    // keeps it unchanged after a refresh, which lets the second half of the test start from the
    // same state.
    sdk.current_token = ScriptedSdk::Token(engine::DateTime());
    ILogin& silent = Build();
    silent.LoginSilent();
    EXPECT_EQ(Outcome(silent), "Ann Cached");
    EXPECT_EQ(sdk.calls, "refresh ");
    config.silent_login_on_start_if_before_was_logged = false;
    EXPECT_EQ(LogIn(Build()), "Ann Cached");
    EXPECT_EQ(sdk.calls, "dialog refresh ");
}

TEST_F(Logins, EveryFailureEndsTheAttemptWithItsMessage) {
    using Result = IFacebookSdk::LoginResult;
    const auto graph = [this](std::string answer) {
        // The answer is captured by copy, because the parameter is gone by the time the returned
        // function runs.
        return [=, this] {
            sdk.profile.reset();
            sdk.graph.raw_result = answer;
        };
    };
    // An empty message is contained in any text, so those two cases check only that the attempt
    // has failed and the login can be used again.
    const std::pair<std::function<void()>, const char*> failures[]{
        {[&] { sdk.is_initialized = false; }, "Initialization failed."},
        {[&] { sdk.dialog.reset(); }, "IResult is null."},
        {[&] { sdk.dialog->is_cancelled = true; }, "Cancelled."},
        {[&] { sdk.dialog->is_failed = true; }, "Failed=(true)."},
        {[&] { sdk.dialog->access_token->token_string = ""; }, "TokenString is null or empty."},
        {[&] { sdk.dialog->access_token = ScriptedSdk::Token(engine::DateTime()); }, ") expired."},
        {[&] { sdk.refresh = Result{.error = "revoked"}; }, "revoked"},
        {[&] { sdk.refresh = Result{}; }, "AccessToken=(null)."},
        {graph(R"({"id": "7", "name": "Ann"})"), "picture"},
        {graph(R"({"id": 7, "name": [], "picture": 1})"), ""},
        {graph("<html>"), ""},
        {[&] { sdk.profile.reset(), sdk.seconds_of_graph = 100; }, "Native callback timeout"}};
    // One login goes through all the failures, so anything an attempt left behind would show in
    // the next one.
    ILogin& login = Build();
    for (const auto& [spoil, message] : failures) {
        // The fields are reset in place, as the login keeps working with this same object.
        sdk = {};
        spoil();
        // Four seconds are enough for the native time-out, which the last case needs: its graph
        // answer would take 100.
        EXPECT_THAT(LogIn(login, 4), HasSubstr(message));
        EXPECT_TRUE(login.IsFailed() && login.IsAvailable()) << message;
    }
    sdk = {};
    EXPECT_EQ(LogIn(login), "Ann Cached");
}

TEST_F(Logins, WithoutACachedProfileTheSavedUserOrTheGraphTellsTheName) {
    LogIn(Build());
    // Without an image address the cached profile is incomplete. The restored login still gets its
    // name from the user saved by the first one.
    sdk.profile->image_url = "";
    ILogin& login = Build();
    EXPECT_EQ(Outcome(login), "Ann Cached");
    // The first login after a logout asks the graph, while the second gets the same name without
    // asking, so the graph's answer outlasts a logout.
    for (const char* const calls : {"dialog refresh graph ", "dialog refresh "}) {
        login.Logout();
        sdk.calls = "";
        EXPECT_EQ(LogIn(login), "Ann Asked");
        EXPECT_EQ(sdk.calls, calls);
    }
    EXPECT_EQ(LoginExtensions::UserInfo(&login).avatar_url, "asked.png");
    EXPECT_EQ(Logged("Ann"), 0);
}

TEST_F(Logins, ASuccessAfterTheTimeOutServesTheNextAttempt) {
    sdk.seconds_of_dialog = 20;
    ILogin& login = Build();
    LogIn(login);
    // The second call joins no new attempt: it logs a line and leaves the first one running, with
    // no error of its own.
    EXPECT_EQ(LogIn(login), "");
    EXPECT_EQ(Logged("but already running"), 1);
    for (const bool has_focus : {false, true}) device.World().SetFocus(has_focus);
    // By now 4.5 seconds have passed since the attempt began, yet there is no time-out, although
    // the failure test sees one within four. The return of the focus therefore gives the dialog
    // fresh time.
    EXPECT_EQ(Outcome(login, 2.5f), "");
    EXPECT_EQ(Outcome(login, 30), "Native callback timeout");
    // The dialog answered after 20 seconds, when the attempt had already timed out. That kept
    // result completes this login without any running time, and the list of calls still holds a
    // single dialog.
    EXPECT_EQ(LogIn(login, 0), "Ann Cached");
    EXPECT_EQ(sdk.calls, "dialog refresh ");
}

TEST_F(Logins, ACancelledAttemptIgnoresItsLateError) {
    sdk.seconds_of_dialog = 2;
    sdk.dialog->error = "late";
    ILogin& login = Build();
    LogIn(login);
    login.CancelLogin();
    // The dialog answers with its error one second after the cancelling, well within these three
    // seconds, and must not replace the message.
    EXPECT_EQ(Outcome(login, 3), "User cancel login");
    EXPECT_TRUE(login.IsStopped());
}

TEST_F(Logins, TheManagerTakesOneLoginOfATypeAndStartsALateOneAtOnce) {
    struct Threaded final : LoginBase {
        explicit Threaded(const BuilderInfo& parts)
            : LoginBase(parts, "Google", {.auto_login_on_start = true}, NativeTimeout::Manual) {
            SetAvailable(true);
        }
        void OnLogin(bool) override {
            // Reports the success from another thread, as a native callback may. The join makes
            // sure that the thread has ended before OnLogin returns.
            std::thread([this] { LoginSuccess({.token = "token", .user_name = "Bo"}); }).join();
        }
        void OnLogout() override {}
    };
    const BuilderInfo parts{log, std::make_shared<core::io::DataStorage>(false, "Threaded")};
    // The manager gets a second to finish its own start, so the login added next is a late one. It
    // still logs in without anyone calling Login, because its settings ask for that.
    Outcome(Build());
    const auto late = std::make_shared<Threaded>(parts);
    EXPECT_TRUE(manager->TryAdd(late));
    EXPECT_FALSE(manager->TryAdd(std::make_shared<Threaded>(parts)));
    EXPECT_EQ(manager->Get(LoginType::Google), late);
    EXPECT_EQ(Outcome(*late), "Bo");

    const auto all = manager->AutoLogin();
    device.Run(1);
    EXPECT_TRUE(all->IsSuccess());
    // A repeated call returns the same operation instead of starting another.
    EXPECT_EQ(manager->AutoLogin(), all);
}

TEST_F(Logins, WhereThePlatformAsksAboutTrackingOnlyAYesOffersTheLogin) {
    using consent::tracking::AppTrackingStatus;
    struct Tracking final : consent::tracking::IAppTrackingTransparency {
        bool IsPlatformSupported() const override { return true; }
        AppTrackingStatus GetAppTrackingStatus() const override { return status; }
        std::optional<std::string> GetIdentifierForAdvertisers() const override { return {}; }
        void RunStatusRequest() override {
            // Set before the event is raised, so that a listener asking for the state sees the
            // request as completed.
            is_completed = true;
            StatusRequestCompleted.Raise();
        }
        bool IsProcessStatusRequest() const override { return false; }
        bool IsCompletedRunStatusRequestInSession() const override { return is_completed; }
        AppTrackingStatus status = AppTrackingStatus::AUTHORIZED;
        bool is_completed = false;
    };
    const auto tracking = std::make_shared<Tracking>();
    const BuilderInfo parts{log, std::make_shared<core::io::DataStorage>(false, "Asking")};
    const auto login = std::make_shared<FacebookLoginIos>(sdk, parts, config, tracking);
    // The status is AUTHORIZED from the start, but the request has not been completed in this
    // session, so the login is not offered yet.
    EXPECT_EQ(LogIn(*login), "");
    tracking->RunStatusRequest();
    EXPECT_EQ(LogIn(*login), "Ann Cached");
    EXPECT_EQ(sdk.calls, "tracking dialog refresh ");

    login->Logout();
    tracking->status = AppTrackingStatus::DENIED;
    // The status is read again for each attempt: a denial after an earlier success stops the next
    // login. A login created after the denial is unavailable at once.
    EXPECT_EQ(LogIn(*login), "ATT status=(DENIED).");
    EXPECT_FALSE(std::make_shared<FacebookLoginIos>(sdk, parts, config, tracking)->IsAvailable());
}

TEST_F(Logins, TheBuilderRefusesSettingsThatCannotWork) {
    const engine::LogCapture console;
    FacebookBuilder builder;
    const auto login = builder.SetLogger(log).SetTimeoutNativeCallback(2).Build();
    // The two seconds asked for are raised to three. No SDK was set, which leaves the login built
    // but not available.
    EXPECT_EQ(login->GetData().native_timeout, 3);
    EXPECT_EQ(login->GetLoginStatus(), LoginStatus::NotAvailable);
    EXPECT_THROW(builder.SetAvatarQuality(0).Build(), engine::ArgumentError);
}

} // namespace
} // namespace accounts::facebook_login
