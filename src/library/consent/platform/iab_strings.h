// What a consent form has left in the preferences, under the keys of the IAB's Transparency and Consent Framework
// (TCF), and how analytics hears of it.
#pragma once

#include <map>

#include "engine/files/preferences.h"
#include "library/analytics_clients/firebase/firebase_wrapper.h"
#include "library/core/logging/logging.h"

namespace consent::platform {

NAMED_ENUM(ConsentModeV2Type, std::int32_t, AdStorage, AnalyticsStorage, AdUserData, AdPersonalization)
using ConsentMode = std::map<ConsentModeV2Type, bool>;

// Every call reads the preferences anew. Consents and interests are strings of "0" and "1", with a character for each
// purpose or vendor.
class IABTCFStrings {
public:
    explicit IABTCFStrings(engine::files::Preferences& preferences) : preferences_(preferences) {}

    std::string AddtlConsent() const { return GetString("AddtlConsent"); }
    int CmpSdkId() const { return GetInt("CmpSdkID", -1); }
    int CmpSdkVersion() const { return GetInt("CmpSdkVersion", -1); }
    int PolicyVersion() const { return GetInt("PolicyVersion", -1); }
    int GdprApplies() const { return GetInt("gdprApplies", -1); }
    std::string PublisherCc() const { return GetString("PublisherCC", "AA"); }
    int PurposeOneTreatment() const { return GetInt("PurposeOneTreatment", 0); }
    int UseNonStandardTexts() const { return GetInt("UseNonStandardTexts", 0); }
    std::string TcString() const { return GetString("TCString"); }
    std::string VendorConsents() const { return GetString("VendorConsents"); }
    std::string VendorLegitimateInterests() const { return GetString("VendorLegitimateInterests"); }
    std::string PurposeConsents() const { return GetString("PurposeConsents"); }
    std::string PurposeLegitimateInterests() const { return GetString("PurposeLegitimateInterests"); }
    std::string SpecialFeaturesOptIns() const { return GetString("SpecialFeaturesOptIns"); }
    std::string GetPublisherRestrictions(int purpose_id) const {
        return GetString("PublisherRestrictions" + std::to_string(purpose_id));
    }
    std::string PublisherConsent() const { return GetString("PublisherConsent"); }
    std::string PublisherLegitimateInterests() const { return GetString("PublisherLegitimateInterests"); }
    std::string PublisherCustomPurposesConsents() const { return GetString("PublisherCustomPurposesConsents"); }
    std::string PublisherCustomPurposesLegitimateInterests() const {
        return GetString("PublisherCustomPurposesLegitimateInterests");
    }

    // Everything is granted while no form has stored a result. With one, the storage for analytics is always denied.
    ConsentMode GetConsentModeV2() const;
    std::string ToDebugString() const;

private:
    int GetInt(const std::string& name, int missing) const { return preferences_.Int("IABTCF_" + name, missing); }
    std::string GetString(const std::string& name, std::string_view missing = "") const {
        return preferences_.Text("IABTCF_" + name, missing);
    }

    engine::files::Preferences& preferences_;
};

class IabStringsSender {
public:
    struct Firebase {
        std::shared_ptr<firebase::IFirebaseWrapper> module;
        engine::outside::IFirebaseAnalytics* analytics = nullptr;
    };
    // The strings may be null, and Firebase absent.
    IabStringsSender(const IABTCFStrings* strings, Firebase firebase, std::shared_ptr<core::logging::ILogging> logger)
        : strings_(strings), firebase_(std::move(firebase)), logger_(std::move(logger)) {}

    // Sends the strings to our own analytics client and the consent to Firebase, to each as soon as it is ready.
    void Send();
    engine::Dictionary CollectIabStrings() const;

private:
    static constexpr const char* tag = "[IAB strings sender]";
    ConsentMode Flags() const { return strings_ ? strings_->GetConsentModeV2() : ConsentMode(); }
    void WaitForFirebaseAndSend();
    void SendToFirebase() const;

    const IABTCFStrings* const strings_;
    const Firebase firebase_;
    const std::shared_ptr<core::logging::ILogging> logger_;
    engine::Subscriptions waiting_;
};

} // namespace consent::platform
