/*
 * Takes a Facebook login from the SDK's initialization to a filled `UserInfo`. Control goes from
 * `OnLogin` through `InitializeAndLogIn` to `LoginInternal`, which picks the silent way or the
 * dialog. Both lead to `RefreshToken` and, if that succeeds, to `FetchProfile`. The steps report
 * their end through `LoginSuccess` or `LoginError`. The platform variants supply the dialog and
 * decide when the login is available, and the one for iOS also checks the tracking permission
 * before each login.
 */
#include "library/accounts/facebook_login/logins.h"

#include "library/core/runtime/application.h"

namespace accounts::facebook_login {
namespace {

using AccessToken = IFacebookSdk::AccessToken;

// `FaultOfToken` and `FaultOfProfile` tell what is wrong, and are empty when nothing is.
std::string FaultOfToken(const std::optional<AccessToken>& token) {
    // The null test comes first, as the others read the token. The first fault found is the one
    // reported.
    if (!token) return "AccessToken=(null).";
    if (token->token_string.empty()) return "TokenString is null or empty.";
    // A token that expires at this very moment still passes; one second later it is a fault.
    if (token->expiration_time < engine::Clock::UtcNow())
        return "ExpirationTime=(" + engine::Format(token->expiration_time, "MM/dd/yyyy HH:mm:ss") + ") expired.";
    return "";
}

// The e-mail address is not checked, so a profile without one is still used.
std::string FaultOfProfile(const std::optional<IFacebookSdk::Profile>& profile) {
    if (!profile) return "Profile=(null).";
    if (profile->user_id.empty()) return "UserID is null or empty.";
    if (profile->name.empty()) return "Name is null or empty.";
    if (profile->image_url.empty()) return "ImageURL is null or empty.";
    return "";
}

// `result` gets its own copy of the token. `FetchProfile` replaces it when the user data came from
// the Graph API.
UserInfo UserOf(const AccessToken& token, std::string name, std::string email, std::string avatar_url) {
    return {.result = std::make_shared<AccessToken>(token),
            .token = token.token_string,
            .user_id = token.user_id,
            .user_name = std::move(name),
            .user_email = std::move(email),
            .avatar_url = std::move(avatar_url)};
}

} // namespace

FacebookLoginBase::FacebookLoginBase(IFacebookSdk& sdk, const core::modules::BuilderInfo& parts, const Config& config,
                                     NativeTimeout timeout)
    : LoginBase(parts, engine::ToText(LoginType::Facebook), config, timeout),
      sdk_(sdk),
      facebook_config_(config),
      get_user_data_(std::make_shared<GetUserData>(sdk, parts, config)) {}

void FacebookLoginBase::OnLogin(bool) {
    // While the subscription exists, later logins add no second listener, which would activate the
    // app twice on each return.
    if (!pause_changes_)
        pause_changes_ =
            core::runtime::ApplicationHelper::GetInstance().AddApplicationPauseChangedListener([this](bool is_paused) {
                // The listener is added before `Init` has run, so the game may come back while the
                // SDK is not ready.
                if (!is_paused && facebook_config_.activate_app_when_unpause && sdk_.IsInitialized())
                    sdk_.ActivateApp();
            });
    InitializeAndLogIn().Detach();
}

engine::Task<> FacebookLoginBase::InitializeAndLogIn() {
    // The task is detached, so it holds the login itself across the wait.
    const auto kept = shared_from_this();
    if (!sdk_.IsInitialized()) co_await sdk_.Init();
    // `Init` gives no result here, so success is read from the SDK's state.
    if (!sdk_.IsInitialized()) co_return LoginError("Initialization failed.");
    sdk_.ActivateApp();
    // Virtual: on iOS this first checks the tracking permission.
    LoginInternal();
}

void FacebookLoginBase::LoginInternal() {
    // An existing session needs no dialog. Without one, a silent login has to fail, because it may
    // not show anything to the player.
    if (sdk_.IsLoggedIn())
        SilentLogin();
    else if (IsCurrentSilentLogin())
        LoginError("Silent login failed.");
    else
        LogInByDialog().Detach();
}

engine::Task<> FacebookLoginBase::LogInByDialog() {
    const auto kept = shared_from_this();
    const auto result = co_await LoginNormalInternal();
    if (const std::string fault = FaultOf(result, Step::Dialog); !fault.empty()) co_return LoginError(fault);
    // A new token is refreshed as well, so the dialog and the silent way share the rest of the
    // path.
    co_await RefreshToken();
}

void FacebookLoginBase::SilentLogin() {
    InfoLog("LoginInternal").Log("SilentLogin");
    if (const std::string fault = FaultOfToken(sdk_.CurrentAccessToken()); !fault.empty()) {
        // With a missing or expired token, a normal login falls back to the dialog. A silent one
        // can't, so it logs the fault and tries the refresh anyway.
        if (!IsCurrentSilentLogin()) return LogInByDialog().Detach();
        InfoLog("SilentLogin").Log(fault + " RefreshCurrentAccessToken");
    }
    RefreshToken().Detach();
}

engine::Task<> FacebookLoginBase::RefreshToken() {
    const auto kept = shared_from_this();
    const auto result = co_await sdk_.RefreshCurrentAccessToken();
    const std::string fault = FaultOf(result, Step::Refresh);
    // The token can be dereferenced, because `FaultOf` reports a missing one as a fault.
    if (fault.empty()) co_return FetchProfile(*result->access_token);
    // So that the next attempt shows the dialog.
    sdk_.LogOut();
    // Comes after `LogOut`, so whoever reacts by logging in again finds the session already
    // closed.
    LoginError(fault);
}

// The order of the tests decides the message. A cancelled result without a token gives
// "Cancelled." after the dialog, but "AccessToken=(null)." after a refresh. A dialog result
// without a token that passes the other tests is caught by `FaultOfToken` at the end.
std::string FacebookLoginBase::FaultOf(const std::optional<IFacebookSdk::LoginResult>& result, Step step) const {
    if (!result) return "IResult is null.";
    if (!result->error.empty()) return result->error;
    if (result->is_failed) return "Failed=(true).";
    if (step == Step::Refresh && !result->access_token) return "AccessToken=(null).";
    if (result->is_cancelled) return "Cancelled.";
    if (!sdk_.IsLoggedIn()) return "Login successful, but IsLoggedIn=(false).";
    return FaultOfToken(result->access_token);
}

// Tries three sources in turn: the SDK's profile, the saved user, and the Graph API. The first two
// finish at once; the last one finishes in the subscription below.
void FacebookLoginBase::FetchProfile(const AccessToken& token) {
    StartNativeTimeoutTimer();
    for (const std::string& name : token.permissions) DebugLog("FetchProfile").Log("permission=(" + name + ").");

    const auto log = InfoLog("FetchProfile");
    const auto profile = sdk_.CurrentProfile();
    const std::string fault = FaultOfProfile(profile);
    if (fault.empty()) {
        log.Log("Use FB profile.");
        return LoginSuccess(UserOf(token, profile->name, profile->email, profile->image_url));
    }
    log.Log(fault);
    // The ids must match, or the player would get the name and picture of whoever logged in
    // before. The token is still the new one.
    if (const UserInfo saved = GetSavedUserInfo(); saved.user_id == token.user_id) {
        log.Log("Use saved user profile.");
        return LoginSuccess(UserOf(token, saved.user_name, saved.user_email, saved.avatar_url));
    }

    // Ends any earlier load before the user id changes, so that its answer isn't taken for this
    // user's.
    get_user_data_->Stop();
    get_user_data_->Dispose();
    get_user_data_->SetUserId(token.user_id);
    // Subscribed before `Start`, because a stored answer for the same user completes without any
    // request. `token` and `log` are copied, since the handler may run after this method has
    // returned.
    user_data_end_ = get_user_data_->OnEventComplete.Subscribe([this, token, log] {
        if (!get_user_data_->IsSuccess()) {
            // The reason need not be a text; the general message then stands in for it.
            const auto* const reason = get_user_data_->GetReason().If<std::string>();
            return LoginError(reason ? *reason : "Failed to get facebook API user profile.");
        }
        log.Log("Use facebook API user profile.");
        const auto fetched = std::make_shared<UserData>(get_user_data_->GetData());
        UserInfo user = UserOf(token, fetched->name, fetched->email, fetched->image_url);
        // Here the result is the fetched data, while the other two sources leave the token in it.
        user.result = fetched;
        LoginSuccess(std::move(user));
    });
    get_user_data_->Start();
}

// --- the variants ---

FacebookLoginAndroid::FacebookLoginAndroid(IFacebookSdk& sdk, const core::modules::BuilderInfo& parts,
                                           const Config& config)
    : FacebookLoginBase(sdk, parts, config, NativeTimeout::FollowsFocus) {
    // Android has no permission to wait for, so the login is offered from the start.
    SetAvailable(true);
}

IFacebookSdk::Login FacebookLoginAndroid::LoginNormalInternal() {
    InfoLog("LoginNormalInternal").Log("LogInWithReadPermissions");
    return sdk_.LogInWithReadPermissions(facebook_config_.read_permissions);
}

FacebookLoginIos::FacebookLoginIos(IFacebookSdk& sdk, const core::modules::BuilderInfo& parts, const Config& config,
                                   std::shared_ptr<consent::tracking::IAppTrackingTransparency> tracking)
    : FacebookLoginBase(sdk, parts, config, NativeTimeout::Manual), tracking_(std::move(tracking)) {
    // Follows one answer only: the subscription ends before the availability is set. When called
    // directly from the constructor, there is no subscription yet.
    const auto follow_answer = [this] {
        first_answer_.End();
        SetAvailable(tracking_->IsAvailableId());
    };
    // If the request has already completed in this session, its answer is read now instead of
    // waiting for the event.
    if (tracking_->IsCompletedRunStatusRequestInSession())
        follow_answer();
    else
        first_answer_ = tracking_->StatusRequestCompleted.Subscribe(follow_answer);
}

void FacebookLoginIos::LoginInternal() {
    // Asked again at each login, as the constructor's answer may be out of date. A refusal ends
    // the login before any dialog or token refresh.
    if (tracking_->IsAvailableId()) return FacebookLoginBase::LoginInternal();
    LoginError("ATT status=(" + engine::ToText(tracking_->GetAppTrackingStatus()) + ").");
}

IFacebookSdk::Login FacebookLoginIos::LoginNormalInternal() {
    InfoLog("LoginNormalInternal").Log("LoginWithTrackingPreference");
    return sdk_.LoginWithTrackingPreference(facebook_config_.read_permissions);
}

FacebookLoginStub::FacebookLoginStub(const core::modules::BuilderInfo& parts, const Config& config)
    : LoginBase(parts, engine::ToText(LoginType::Facebook), config, NativeTimeout::FollowsFocus) {
    // This variant has no SDK to call, so it stays unavailable.
    SetAvailable(false);
}

} // namespace accounts::facebook_login
