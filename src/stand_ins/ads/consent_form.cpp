/*
 * Imitates a consent service whose failures and delays are set by behaviour. Update decides
 * whether the form applies to this player; until it succeeds, the status is Unknown and no ads may
 * be requested. Ask shows the form and stores the answer in two places: kept_, from which the
 * status methods read, and the preferences, under the keys of the IAB consent framework.
 */
#include "stand_ins/ads/consent_form.h"

#include "stand_ins/common/answer_later.h"

namespace stand_ins::ads {

using engine::outside::FormConsentStatus;
using engine::outside::PrivacyOptionsRequirement;

void ConsentForm::Update(RequestParameters parameters, Callback callback) {
    test_devices = std::move(parameters.test_device_hashed_ids);
    const auto answer = [this, geography = parameters.debug_geography, callback] {
        using enum engine::outside::DebugGeography;
        if (behaviour.update_fails) return callback(FormError{2, "the stand-in was told to fail"});
        // Disabled leaves the decision to is_required; otherwise EEA makes the form apply, and any
        // other geography makes it not apply. A failed update returns above and keeps the earlier
        // value.
        applies_ = geography == Disabled ? behaviour.is_required : geography == EEA;
        callback({});
    };
    AnswerLater(answer, behaviour.seconds_of_update);
}

FormConsentStatus ConsentForm::ConsentStatus() const {
    if (!applies_) return FormConsentStatus::Unknown;
    if (!*applies_) return FormConsentStatus::NotRequired;
    return kept_->is_answered ? FormConsentStatus::Obtained : FormConsentStatus::Required;
}

// Stricter than the status: after a refusal ConsentStatus is Obtained, yet this stays false while
// the form applies.
bool ConsentForm::CanRequestAds() const { return applies_ && (!*applies_ || kept_->has_consent); }

PrivacyOptionsRequirement ConsentForm::PrivacyOptionsRequirementStatus() const {
    if (!applies_) return PrivacyOptionsRequirement::Unknown;
    return *applies_ ? PrivacyOptionsRequirement::Required : PrivacyOptionsRequirement::NotRequired;
}

void ConsentForm::LoadAndShowConsentFormIfRequired(std::function<void()> on_shown, Callback callback) {
    if (ConsentStatus() == FormConsentStatus::Required) return Ask(std::move(on_shown), std::move(callback)).Detach();
    AnswerLater([callback] { callback({}); });
}

engine::Task<> ConsentForm::Ask(std::function<void()> on_shown, Callback callback) {
    if (behaviour.seconds_of_loading > 0) co_await engine::RealSeconds(behaviour.seconds_of_loading);
    if (behaviour.form_fails)
        co_return AnswerLater([callback] { callback(FormError{1, "the stand-in was told to fail"}); });

    panel::Page page{
        .service = "StandInConsent/Service", .title = "StandInConsent/Title", .text = "StandInConsent/Text"};
    page.on_shown = std::move(on_shown);
    page.buttons = {{"Refuse", "StandInConsent/Refuse"}, {"Consent", "StandInConsent/Consent"}};
    // Cancelling a first form still writes the keys, with every choice at 0, while the status
    // stays Required.
    const panel::Answer answer = co_await panel_.Show(std::move(page));
    // The back key leaves an earlier answer as it is.
    if (!answer.IsCancelled()) *kept_ = {.is_answered = true, .has_consent = answer.button == "Consent"};
    // The keys first: an answer that is remembered is never asked for again, and without keys all counts as granted.
    for (const auto& [key, value] : FrameworkKeys()) preferences_.Set(key, value);
    preferences_.Save();
    kept_.Save();
    if (!behaviour.form_never_ends) callback({});
}

void ConsentForm::Reset() {
    *kept_ = {};
    // The reverse of the order in Ask: if the run ends between the two saves, the player is asked
    // again, and no answer is remembered without its keys.
    kept_.Save();
    for (const auto& [key, value] : FrameworkKeys()) preferences_.Delete(key);
    preferences_.Save();
}

engine::Dictionary ConsentForm::FrameworkKeys() const {
    constexpr int purposes = 10;
    // One digit for each purpose: consent gives 1111111111, refusal or no answer 0000000000. The
    // vendor entry takes just the first digit.
    const std::string choices(purposes, kept_->has_consent ? '1' : '0');
    return {{"IABTCF_CmpSdkID", 0},
            {"IABTCF_CmpSdkVersion", 1},
            {"IABTCF_PolicyVersion", 4},
            {"IABTCF_gdprApplies", 1},
            {"IABTCF_TCString", "stand-in-" + choices},
            {"IABTCF_PurposeConsents", choices},
            {"IABTCF_PurposeLegitimateInterests", choices},
            {"IABTCF_VendorConsents", choices.substr(0, 1)}};
}

} // namespace stand_ins::ads
