// The consent-management platform (CMP): another company's form, which has the first word where it applies.
#pragma once

#include "engine/data/type.h"
#include "engine/outside/consent_form.h"

namespace consent {

// The numbers are part of the backend's protocol.
NAMED_ENUM(UserConsentStatus, std::int32_t, Undefined, Approved, Declined)

} // namespace consent

namespace consent::platform {

class IABTCFStrings;

NAMED_ENUM(CmpPrivacyFormError, std::int32_t, None, Unavailable, FailedToShow)

struct UmpConsentSettings {
    bool under_age_of_consent = false;
    // Where these devices count as being.
    engine::outside::DebugGeography debug_geography = engine::outside::DebugGeography::Disabled;
    std::vector<std::string> test_device_hash_ids;

    // As JSON.
    std::string ToString() const;
    static void Describe(auto& type) {
        type.Field("under_age_of_consent", &UmpConsentSettings::under_age_of_consent);
        type.Field("debug_geography", &UmpConsentSettings::debug_geography);
        type.Field("test_device_hash_ids", &UmpConsentSettings::test_device_hash_ids);
    }
};

class IConsentManagementPlatform {
public:
    virtual ~IConsentManagementPlatform() = default;

    // Whether the platform has answered in this run, with or without showing a form.
    virtual bool IsConsentFormShowed() const = 0;
    // Whether the platform applies to this player. True until the platform says otherwise, and after an error.
    virtual bool IsSupport() const = 0;
    // Approved when advertisements may be requested; Undefined after an error.
    virtual UserConsentStatus Status() const = 0;
    // Null on a device that stores no such strings.
    virtual const IABTCFStrings* GetIABTCFStrings() const = 0;

    // Lets the player change his answer. The call-back may be left out.
    virtual void ReShowPrivacyForm(std::function<void(CmpPrivacyFormError)> callback) = 0;
    virtual void DeleteConsent() = 0;
};

} // namespace consent::platform
