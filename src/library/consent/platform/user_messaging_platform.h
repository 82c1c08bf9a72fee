// The consent-management platform at work. Others see `consent_platform.h`.
#pragma once

#include "library/consent/platform/consent_platform.h"
#include "library/consent/platform/iab_strings.h"

namespace consent::platform {

struct CmpResponse {
    // When this is false, the library asks the backend and shows its own popup instead.
    bool was_applicable = false;
    UserConsentStatus consent_status = UserConsentStatus::Undefined;
    bool can_request_ads = false;

    std::string ToString() const;
};

// A request waits ten seconds to learn whether the form applies, ten more until it is on the screen, and then as long
// as the player needs to fill it in. A form that has gone without a word counts as failed.
class UserMessagingPlatform final : public IConsentManagementPlatform {
public:
    // Without a form or without settings it never applies. Without preferences there are no IAB strings.
    UserMessagingPlatform(engine::outside::IConsentForm* form, engine::files::Preferences* preferences,
                          std::optional<UmpConsentSettings> settings, std::function<void()> on_privacy_form_reshown,
                          std::shared_ptr<core::logging::ILogging> logger);

    // Throws `StateError` while a request runs.
    void RequestConsent();
    // Raised once more when the player answers a form that came up after the request had ended.
    engine::Event<const CmpResponse&> RequestConsentEndEvent;

    bool IsConsentFormShowed() const override { return has_answered_; }
    bool IsSupport() const override { return is_support_; }
    UserConsentStatus Status() const override { return status_; }
    const IABTCFStrings* GetIABTCFStrings() const override { return strings_ ? &*strings_ : nullptr; }
    void ReShowPrivacyForm(std::function<void(CmpPrivacyFormError)> callback) override;
    void DeleteConsent() override;

private:
    using Form = engine::outside::IConsentForm;
    using Error = std::optional<Form::FormError>;

    // A call-back that does nothing once this object is gone.
    Form::Callback WhileAlive(Form::Callback callback) const;
    static engine::Task<> GiveUpLater(Form::Callback answer);
    engine::Task<> GiveUpOnceGone();
    void OnConsentInfoUpdated(const Error& error);
    void OnFormEnded(const Error& error);
    CmpPrivacyFormError OnPrivacyFormEnded(const Error& error);
    CmpResponse PlayersAnswer() const;
    void CallCmpCallback(const CmpResponse& response);
    core::logging::LoggerFacade Info() const { return core::logging::IsInfo(logger_.get(), this, "[UMP]"); }
    core::logging::LoggerFacade Warning() const { return core::logging::IsWarn(logger_.get(), this, "[UMP]"); }

    Form* const form_;
    const std::optional<UmpConsentSettings> settings_;
    const std::function<void()> on_privacy_form_reshown_;
    const std::shared_ptr<core::logging::ILogging> logger_;
    const std::shared_ptr<void> life_ = std::make_shared<bool>();
    std::optional<IABTCFStrings> strings_;
    UserConsentStatus status_ = UserConsentStatus::Undefined;
    bool is_requesting_ = false, has_answered_ = false, is_support_ = true;
};

} // namespace consent::platform
