/*
 * Runs one consent request at a time against the platform's form. `RequestConsent` updates the
 * consent information, `OnConsentInfoUpdated` either answers from it or brings up the form, and
 * `OnFormEnded` takes the form's result. Every ending passes through `CallCmpCallback`, which
 * stores the state and raises the event. Timers compete with the service's call-backs, and flags
 * shared between them decide which one counts. Reopening the form is a separate path that changes
 * only the stored status and does not raise that event.
 */
#include "library/consent/platform/user_messaging_platform.h"

#include "engine/input/game_touched.h"
#include "engine/waiting/waits.h"
#include "library/core/runtime/texts.h"
#include "library/core/serialize/json.h"
#include "library/core/tasks/invoke_safe.h"

namespace consent::platform {

using engine::outside::FormConsentStatus;

// A form that fails still applies: the library's own popup, which can only be accepted, must not take its place.
constexpr CmpResponse failed_form{.was_applicable = true};

constexpr float longest_silence_in_seconds = 10;

std::string UmpConsentSettings::ToString() const { return core::serialize::EngineJsonConverter::ToJson(*this); }

std::string CmpResponse::ToString() const {
    return "WasApplicable(" + core::runtime::ToText(was_applicable) + ") UserConsentStatus(" +
           engine::ToText(consent_status) + ") IsCanRequestAds(" + core::runtime::ToText(can_request_ads) + ")";
}

UserMessagingPlatform::UserMessagingPlatform(Form* form, engine::files::Preferences* preferences,
                                             std::optional<UmpConsentSettings> settings,
                                             std::function<void()> on_privacy_form_reshown,
                                             std::shared_ptr<core::logging::ILogging> logger)
    : form_(form),
      settings_(std::move(settings)),
      on_privacy_form_reshown_(std::move(on_privacy_form_reshown)),
      logger_(std::move(logger)) {
    // `IABTCFStrings` keeps a reference, so the preferences must outlive this object.
    if (preferences) strings_.emplace(*preferences);
}

void UserMessagingPlatform::RequestConsent() {
    // A second call finds the flag already set and throws without disturbing the running request.
    // `CallCmpCallback` clears it.
    if (std::exchange(is_requesting_, true)) throw engine::StateError("[[UMP]] RequestConsent is run");
    // The default response is not applicable, so the library's own popup takes over. The event is
    // raised before this call returns, so listeners must subscribe beforehand.
    if (!form_ || !settings_) return CallCmpCallback({});
    Info().Log("Showing consent window...");
    // The service and the timer hold copies of this call-back with one shared flag, and the first
    // to call wins. The flag belongs to this request, so a late answer to an earlier one cannot
    // end a later one.
    const Form::Callback answer = WhileAlive([this, is_answered = std::make_shared<bool>(false)](const Error& error) {
        if (!std::exchange(*is_answered, true)) OnConsentInfoUpdated(error);
    });
    form_->Update({settings_->under_age_of_consent, settings_->debug_geography, settings_->test_device_hash_ids},
                  answer);
    // What the service answers later is ignored: the form must not come up in the middle of a level.
    GiveUpLater(answer).Detach();
}

// The start of the game waits for the answer, which a broken service may never give.
engine::Task<> UserMessagingPlatform::GiveUpLater(Form::Callback answer) {
    // The call comes even if the answer has long arrived, so each caller passes a call-back that
    // checks a flag first. Nothing here touches the object, which may be gone by then.
    co_await engine::RealSeconds(longest_silence_in_seconds);
    answer(Form::FormError{0, "there was no answer"});
}

// The player's answer may never be reported. But while the form is on the screen, no touch reaches the game.
engine::Task<> UserMessagingPlatform::GiveUpOnceGone() {
    // Taken before the first wait, because `this` may be destroyed during it. Every later use of a
    // member comes after a test of `life`.
    const std::weak_ptr life(life_);
    // Touches count only after this pause, so that a tap made just before the form came up is not
    // taken as a sign that the form has gone.
    co_await engine::RealSeconds(engine::input::seconds_of_late_taps);
    co_await engine::Until([&] { return life.expired() || !is_requesting_ || engine::input::IsGameTouched(); });
    if (!life.expired() && is_requesting_) OnFormEnded(Form::FormError{0, "it is gone without an answer"});
}

void UserMessagingPlatform::OnConsentInfoUpdated(const Error& error) {
    if (error) {
        Warning().LogFormat("Consent info update error({0} | {1})", error->error_code, error->message);
        return CallCmpCallback(failed_form);
    }
    const FormConsentStatus status = form_->ConsentStatus();
    Info().LogFormat("Consent info update is success. ConsentStatus({0})", status);
    // The player has answered before, so the answer is read without showing a form.
    if (status == FormConsentStatus::Obtained) return CallCmpCallback(PlayersAnswer());
    // The form does not apply, and the library's own popup may ask instead. Advertisements are
    // allowed for NotRequired but not for an unknown status.
    if (status != FormConsentStatus::Required)
        return CallCmpCallback({.can_request_ads = status == FormConsentStatus::NotRequired});
    Info().Log("Run LoadAndShowConsentFormIfRequired");
    // Shared by the form's call-back and the timer below. Once it is true the ten seconds no
    // longer matter, and `GiveUpOnceGone` watches the form instead.
    const auto is_shown = std::make_shared<bool>(false);
    const auto on_shown = [this, is_shown, life = std::weak_ptr(life_)] {
        *is_shown = true;
        if (!life.expired()) GiveUpOnceGone().Detach();
    };
    // This call-back does not test `is_requesting_`, since `OnFormEnded` must still accept an
    // answer that comes after the request has ended.
    form_->LoadAndShowConsentFormIfRequired(on_shown, WhileAlive([this](const Error& error) { OnFormEnded(error); }));
    GiveUpLater(WhileAlive([this, is_shown](const Error& error) {
        // Fails the request only if the form never came up and nothing else has ended the request.
        if (is_requesting_ && !*is_shown) OnFormEnded(error);
    })).Detach();
}

void UserMessagingPlatform::OnFormEnded(const Error& error) {
    if (error)
        Warning().LogFormat("End LoadAndShowConsentFormIfRequired with error({0} | {1})", error->error_code,
                            error->message);
    else
        Info().Log("End LoadAndShowConsentFormIfRequired has been success.");
    // A form that came up after its time still has the player's answer, but its failure is no news.
    if (error && !is_requesting_) return;
    CallCmpCallback(error ? failed_form : PlayersAnswer());
}

CmpResponse UserMessagingPlatform::PlayersAnswer() const {
    const bool can_request_ads = form_->CanRequestAds();
    return {true, can_request_ads ? UserConsentStatus::Approved : UserConsentStatus::Declined, can_request_ads};
}

void UserMessagingPlatform::CallCmpCallback(const CmpResponse& response) {
    Info().LogFormat("Callback: Status({0}) RequestAds({1})", response.consent_status, response.can_request_ads);
    // All fields are set before the event, so listeners read the new state. As `is_requesting_` is
    // already false, a listener may call `RequestConsent` again without an exception.
    has_answered_ = true;
    is_support_ = response.was_applicable;
    is_requesting_ = false;
    status_ = response.consent_status;
    RequestConsentEndEvent.RaiseToEach(response);
}

void UserMessagingPlatform::ReShowPrivacyForm(std::function<void(CmpPrivacyFormError)> callback) {
    using engine::outside::PrivacyOptionsRequirement;
    // Without a form the requirement is Unknown, which ends in Unavailable like any value but
    // Required.
    const auto requirement = form_ ? form_->PrivacyOptionsRequirementStatus() : PrivacyOptionsRequirement::Unknown;
    const bool is_available = requirement == PrivacyOptionsRequirement::Required;
    Info().LogFormat("Is consent form available? -> {0} ({1})", is_available, requirement);
    if (!is_available) {
        Warning().Log("Privacy options form is unavailable. Can't relaunch consent form, sorry.");
        return core::tasks::InvokeSafe(callback, CmpPrivacyFormError::Unavailable);
    }
    Info().Log("Privacy options form is available. Showing consent form...");
    // If this object is gone when the form closes, the caller's call-back is not called.
    form_->ShowPrivacyOptionsForm(WhileAlive(
        [this, callback](const Error& error) { core::tasks::InvokeSafe(callback, OnPrivacyFormEnded(error)); }));
}

CmpPrivacyFormError UserMessagingPlatform::OnPrivacyFormEnded(const Error& error) {
    if (error) {
        Warning().LogFormat("Error loading privacy options form: {0} | {1}", error->error_code, error->message);
        // The earlier `status_` stays, so a form that fails to show does not cost the player his
        // answer.
        return CmpPrivacyFormError::FailedToShow;
    }
    const CmpResponse answer = PlayersAnswer();
    Info().Log("No error after privacy options form require request. Consent decision has been made.");
    Info().LogFormat("Can we request ads now? -> {0}", answer.can_request_ads);
    // Set before the notice, so that whoever is told reads the new status. The call-back given to
    // `ReShowPrivacyForm` comes after both, because this method runs first to supply its argument.
    status_ = answer.consent_status;
    core::tasks::InvokeSafe(on_privacy_form_reshown_);
    return CmpPrivacyFormError::None;
}

void UserMessagingPlatform::DeleteConsent() {
    // Only the form forgets. `status_`, `has_answered_` and `is_support_` keep their values until
    // the next request ends.
    if (form_) form_->Reset();
}

auto UserMessagingPlatform::WhileAlive(Form::Callback callback) const -> Form::Callback {
    // This object holds the only strong pointer to `life_`, so the weak one expires with it. The
    // wrapper does not keep the object alive.
    return [life = std::weak_ptr(life_), callback = std::move(callback)](const Error& error) {
        if (!life.expired()) callback(error);
    };
}

} // namespace consent::platform
