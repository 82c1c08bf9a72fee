// Another company's form that asks for consent where the law wants it. It keeps the answer itself, and writes it into
// the preferences under the keys of the IAB's Transparency and Consent Framework ("IABTCF_...").
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/enumeration.h"

namespace engine::outside {

NAMED_ENUM(DebugGeography, std::int32_t, Disabled, EEA, NotEEA)
NAMED_ENUM(FormConsentStatus, std::int32_t, Unknown, NotRequired, Required, Obtained)
NAMED_ENUM(PrivacyOptionsRequirement, std::int32_t, Unknown, NotRequired, Required)

class IConsentForm {
public:
    virtual ~IConsentForm() = default;

    struct RequestParameters {
        bool tag_for_under_age_of_consent = false;
        // Where in the world the service takes the test devices to be.
        DebugGeography debug_geography = DebugGeography::Disabled;
        std::vector<std::string> test_device_hashed_ids;
    };
    struct FormError {
        int error_code = 0;
        std::string message;
    };
    // Called exactly once, on a later frame. Without an error all went well.
    using Callback = std::function<void(const std::optional<FormError>& error)>;

    // Finds out whether the player has to be asked. The three questions below are answered from then on.
    virtual void Update(RequestParameters parameters, Callback callback) = 0;
    virtual FormConsentStatus ConsentStatus() const = 0;
    virtual bool CanRequestAds() const = 0;
    virtual PrivacyOptionsRequirement PrivacyOptionsRequirementStatus() const = 0;

    // Calls `on_shown` when the form comes onto the screen, and the call-back when the player has closed it.
    virtual void LoadAndShowConsentFormIfRequired(std::function<void()> on_shown, Callback callback) = 0;
    // For a player who wants to change his answer.
    virtual void ShowPrivacyOptionsForm(Callback callback) = 0;
    // Forgets the answer.
    virtual void Reset() = 0;
};

} // namespace engine::outside
