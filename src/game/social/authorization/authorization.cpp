#include "game/social/authorization/authorization.h"

#include <fmt/format.h>

#include "engine/base/guarded.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/social/authorization/last_player.h"
#include "library/accounts/facebook_login/module.h"
#include "library/core/runtime/texts.h"
#include "library/core/tasks/waiting.h"
#include "library/server/client/manager.h"
#include "library/server/http/messages/secrets.h"

namespace social::authorization {
namespace {

using accounts::LoginStatus;

void LogLogin(const std::string& message) { game_foundation::logger::ProjectLogger::Log("[FacebookLogin] " + message); }

// How long the player waits for the backend at most. Ten seconds were too few for slow answers and an expired session.
constexpr float seconds_to_wait = 60, seconds_between_looks = 0.25f;
// How long the platform's store may take to start, where the last player has paid for something.
constexpr float seconds_for_store = 30;
// The pause after a sign-in that has failed, while the player waits for it and while he plays.
constexpr float seconds_before_next_try = 1, seconds_before_next_quiet_try = 60;

engine::Task<> Pause(float seconds) { co_await engine::RealSeconds(seconds); }

// Somebody whom the network has logged in.
struct Person {
    bool IsSigningIn() const { return sign_in && sign_in->IsProcess(); }
    bool IsKnownToBackend() const { return sign_in && sign_in->IsSuccess() && sign_in->GetData().is_authorized; }

    // Until the backend knows him, which is undone if it takes too long. Anybody else plays meanwhile.
    bool is_waiting = false;
    // Whether the backend has to tell first whose profile this is, and whether another device has just written to it.
    bool is_device_unclear = false;
    bool has_left = false;
    // He leaves as soon as the sign-in that is running has failed.
    bool has_given_up = false;
    engine::Task<> longest_wait_for_store = Pause(seconds_for_store);
    server::AuthorizeService::NetworkSignIn sign_in;
};

class FacebookAuthorizationController final : public IAuthorizationController {
public:
    FacebookAuthorizationController(std::shared_ptr<accounts::ILogin> login,
                                    std::shared_ptr<server::IRlvManager> backend, app::saving::ISaveProgress& saves,
                                    LastPlayer& last_player)
        : login_(std::move(login)),
          backend_(std::move(backend)),
          saves_(saves),
          last_player_(last_player),
          login_state_(login_->GetLoginStatus()),
          changes_(login_->OnLoginStatusChanged.Subscribe(this, &FacebookAuthorizationController::Follow)) {
        // The network may have been quicker than the start of the game.
        if (login_state_.Value() == LoginStatus::Logged) Follow(LoginStatus::Logged);
    }

    ui_framework::values::IDynamicValueModelReadonly<LoginStatus>& LoginState() override { return login_state_; }

    engine::Task<LoginResultModel> Login(Dialog dialog) override {
        if (login_->IsAvailable()) {
            is_asked_for_ = dialog == Dialog::Allowed;
            is_last_player_unfinished_ = false;
            is_asked_for_ ? login_->Login() : login_->LoginSilent();
        }
        // He may have closed the waiting window, and tapped again while that sign-in was running.
        if (person_) person_->has_given_up = false;
        while (login_state_.Value() == LoginStatus::Process) co_await engine::EndOfFrame();
        const bool is_logged_in = login_state_.Value() == LoginStatus::Logged;
        co_return LoginResultModel{is_logged_in, !is_logged_in && is_last_player_unfinished_};
    }

    void StopWaiting() override {
        if (!person_ || !person_->is_waiting || person_->has_left) return;
        // A sign-in that succeeds can't be undone any more.
        if (person_->IsSigningIn())
            person_->has_given_up = true;
        else
            login_->Logout();
    }

    bool IsKnownToBackend() const override { return !person_ || person_->IsKnownToBackend(); }

    bool HasProfileArrived() const override {
        if (IsKnownToBackend()) return saves_.IsSettled();
        // As long as the backend can't be reached, the person goes on with the profile that is here, if that belongs to
        // no account.
        return !person_->IsSigningIn() && !HasLastPlayer();
    }

    void Logout() override { login_->Logout(); }

private:
    void Follow(LoginStatus status) {
        LogLogin("Facebook login state changed to " + engine::ToText(status));
        if (const std::string error = login_->GetData().error_message; !error.empty())
            LogLogin("Error message " + server::http::MaskedEmails(error));
        const bool is_somebody_here = person_ && !person_->has_left;
        if (status != LoginStatus::Logged) {
            if (is_somebody_here) person_->has_left = true;
            login_state_.SetValue(status);
        } else if (!is_somebody_here) {
            const bool is_asked_for = std::exchange(is_asked_for_, false);
            const bool has_last_player = HasLastPlayer() || (person_ && person_->IsSigningIn());
            // The answer to a sign-in may have got lost, or the program was killed before it came.
            const bool may_have_changed_hands = person_ ? !person_->IsKnownToBackend() : !is_asked_for;
            const bool is_waiting = is_asked_for && has_last_player;
            person_ = std::make_shared<Person>(
                Person{.is_waiting = is_waiting,
                       .is_device_unclear = is_waiting || (may_have_changed_hands && !HasLastPlayer())});
            LetIn(person_).Detach();
        }
    }

    // Whether the progress on this device is that of an account, or becomes so when the profile has heard of the
    // sign-in.
    bool HasLastPlayer() const {
        return saves_.HasAccount() ||
               backend_->AuthorizeService().Info().LinkInfo().value_or(server::NetworksData()).IsAny();
    }

    engine::Task<> LetIn(std::shared_ptr<Person> person) {
        const engine::Task<> limit = person->is_waiting ? Pause(seconds_to_wait) : engine::Completion<>().Task();
        while (!person->IsKnownToBackend()) {
            if (person->has_given_up) co_return login_->Logout();
            if (limit.IsDone()) co_return Undo();
            const engine::Task<> attempt = TryToSignIn(person);
            if (!person->is_waiting) login_state_.SetValue(LoginStatus::Logged);
            co_await attempt;
            if (person->has_left) co_return;
        }
        person->is_waiting = false;
        while (!HasProfileArrived()) {
            co_await engine::EndOfFrame();
            if (person->has_left) co_return;
        }
        login_state_.SetValue(LoginStatus::Logged);
    }

    // From the sign-in on, all changes go to the person's own account.
    engine::Task<> TryToSignIn(std::shared_ptr<Person> person) {
        // To somebody who plays, the main menu shows what he is given.
        if (person->is_waiting) engine::Guarded("social.LastPlayer", [this] { last_player_.HandOutPurchases(); });
        using enum LastPlayer::Store;
        const auto store = person->longest_wait_for_store.IsDone() ? GivenUp : WaitedFor;
        const bool is_last_player_here = HasLastPlayer() && !last_player_.IsFinished(store);
        if (is_last_player_here && person->is_waiting) saves_.SendSoon();
        // Another sign-in that runs would be taken for this one.
        if (person->has_left || is_last_player_here || backend_->AuthorizeService().IsProcessAuthorize())
            co_return co_await Pause(seconds_between_looks);
        if (std::exchange(person->is_device_unclear, false)) {
            backend_->AuthorizeService().UpdateSid();
            co_return;
        }
        SignInWithBackend(*person);
        co_await engine::Until([person] { return !person->IsSigningIn(); });
        if (!person->IsKnownToBackend())
            co_await Pause(person->is_waiting ? seconds_before_next_try : seconds_before_next_quiet_try);
    }

    void Undo() {
        LogLogin("The login is undone, as the last player's progress is not on the server");
        is_last_player_unfinished_ = true;
        login_->Logout();
    }

    void SignInWithBackend(Person& person) {
        backend_->Parameters().SetFacebookToken(accounts::LoginExtensions::UserInfo(login_.get()).token);
        LogLogin("Start Rlv Facebook Authorization");
        person.sign_in = backend_->AuthorizeService().FacebookAuthorize();
        core::tasks::WaitLoadData(
            *person.sign_in,
            [](const server::NetworkAuthData& data) {
                LogLogin(fmt::format("Rlv Facebook Authorization completed with response code: {}, isAuthorized: {}",
                                     data.info.responseCode, core::runtime::ToText(data.is_authorized)));
            },
            [] {
                LogLogin(
                    "Rlv Facebook Authorization failed - no data received. Check your network connection or server "
                    "status.");
            });
    }

    const std::shared_ptr<accounts::ILogin> login_;
    const std::shared_ptr<server::IRlvManager> backend_;
    app::saving::ISaveProgress& saves_;
    LastPlayer& last_player_;
    ui_framework::values::DynamicValueModel<LoginStatus> login_state_;
    // Whoever has logged in last. Null until somebody has.
    std::shared_ptr<Person> person_;
    // The player has asked for the login that begins now.
    bool is_asked_for_ = false;
    bool is_last_player_unfinished_ = false;
    engine::Subscription changes_;
};

} // namespace

std::unique_ptr<IAuthorizationController> AuthorizationControllersFactory::CreateAuthorizationController(
    AuthorizationTypes type) const {
    using app::library_modules::FindModule;
    if (type != AuthorizationTypes::Facebook) return nullptr;
    const auto logins = FindModule<accounts::ILoginManager>(registry_);
    auto login = logins ? accounts::facebook_login::LoginExtension::GetFacebook(*logins) : nullptr;
    auto backend = FindModule<server::IRlvManager>(registry_);
    if (!login || !backend) return nullptr;
    return std::make_unique<FacebookAuthorizationController>(std::move(login), std::move(backend), saves_,
                                                             last_player_);
}

void AuthorizationManager::RegisterAuthorizationMethod(AuthorizationTypes type) {
    if (!controllers_.contains(type)) controllers_.emplace(type, factory_.CreateAuthorizationController(type));
}

IAuthorizationController* AuthorizationManager::GetAuthorizationController(AuthorizationTypes type) const {
    const auto found = controllers_.find(type);
    return found != controllers_.end() ? found->second.get() : nullptr;
}

} // namespace social::authorization
