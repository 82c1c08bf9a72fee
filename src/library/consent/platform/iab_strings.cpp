/*
 * Derives the four consent mode flags from the stored purpose consents and reports them to two
 * receivers. `Send` logs the flags, hands a dictionary to our own analytics client at once, and
 * passes the flags to Firebase when its module is initialized. The flags are computed anew at each
 * use, so a delayed send to Firebase carries the consents of that later moment. Without strings
 * there are no flags: our client then gets placeholders, and Firebase gets no call.
 */
#include "library/consent/platform/iab_strings.h"

#include "library/analytics_clients/ulvo/early_senders.h"
#include "library/core/runtime/texts.h"

namespace consent::platform {

using core::logging::IsInfo;
using core::logging::IsWarn;

ConsentMode IABTCFStrings::GetConsentModeV2() const {
    // Read once, so that the four flags come from the same string. With "1011000" AdStorage and
    // AdPersonalization are granted, while AdUserData is denied because purpose 7 is '0'.
    const std::string purposes = PurposeConsents();
    const auto allows = [&](std::size_t purpose) {
        // Purposes count from 1 and characters from 0, so purpose 3 is at index 2. A purpose
        // beyond the end of a shorter string is denied, and the size test keeps the index in
        // range.
        return purposes.empty() || (purposes.size() >= purpose && purposes[purpose - 1] == '1');
    };
    return {{ConsentModeV2Type::AdStorage, allows(1)},
            {ConsentModeV2Type::AnalyticsStorage, purposes.empty()},
            {ConsentModeV2Type::AdUserData, allows(1) && allows(7)},
            {ConsentModeV2Type::AdPersonalization, allows(3) && allows(4)}};
}

std::string IABTCFStrings::ToDebugString() const {
    core::logging::LogBuilder text;
    text.AddNode("IAB strings:").AddNewLine();
    // Adds the prefix of the stored keys, so that a line in the log can be matched with its
    // preference.
    const auto add = [&](const std::string& name, const auto& value) {
        text.AddNode("IABTCF_" + name, value).AddNewLine();
    };
    add("AddtlConsent", AddtlConsent());
    add("CmpSdkID", CmpSdkId());
    add("CmpSdkVersion", CmpSdkVersion());
    add("PolicyVersion", PolicyVersion());
    add("gdprApplies", GdprApplies());
    add("PublisherCC", PublisherCc());
    add("PurposeOneTreatment", PurposeOneTreatment());
    add("UseNonStandardTexts", UseNonStandardTexts());
    for (const char* const name : {"TCString", "VendorConsents", "VendorLegitimateInterests", "PurposeConsents",
                                   "PurposeLegitimateInterests", "SpecialFeaturesOptIns"})
        add(name, GetString(name));
    // The number is in brackets only in the log; the key for purpose 3 ends in
    // "PublisherRestrictions3".
    for (int purpose = 1; purpose <= 10; ++purpose)
        add("PublisherRestrictions(" + std::to_string(purpose) + ")", GetPublisherRestrictions(purpose));
    for (const char* const name : {"PublisherConsent", "PublisherLegitimateInterests",
                                   "PublisherCustomPurposesConsents", "PublisherCustomPurposesLegitimateInterests"})
        add(name, GetString(name));
    return text.ToString();
}

void IabStringsSender::Send() {
    for (const auto& [type, is_granted] : Flags())
        engine::Log("platform.IabStringsSender", std::string(tag) + " Consent type: " + engine::ToText(type) +
                                                     " | value: " + core::runtime::ToText(is_granted));
    ulvo::IabStringsSender::SendIabStrings(std::make_shared<engine::Dictionary>(CollectIabStrings()));
    WaitForFirebaseAndSend();
}

engine::Dictionary IabStringsSender::CollectIabStrings() const {
    // -2 means that there are no strings at all, while the getters give -1 for these four keys
    // when a value is missing.
    const auto number = [this](int (IABTCFStrings::*read)() const) { return strings_ ? (strings_->*read)() : -2; };
    const auto consent = [flags = Flags()](ConsentModeV2Type type) {
        // A flag is missing only when the strings are null, since `GetConsentModeV2` always fills
        // in all four.
        return !flags.contains(type) ? "unspecified" : flags.at(type) ? "granted" : "denied";
    };
    return {{"policy_version", number(&IABTCFStrings::PolicyVersion)},
            {"gdpr_applies", number(&IABTCFStrings::GdprApplies)},
            {"cmp_sdk_id", number(&IABTCFStrings::CmpSdkId)},
            {"cmp_sdk_version", number(&IABTCFStrings::CmpSdkVersion)},
            {"tcstring", strings_ ? strings_->TcString() : "#EMPTY"},
            {"adUserData", consent(ConsentModeV2Type::AdUserData)},
            {"adPersonalization", consent(ConsentModeV2Type::AdPersonalization)},
            {"analyticsStorage", consent(ConsentModeV2Type::AnalyticsStorage)},
            {"adStorage", consent(ConsentModeV2Type::AdStorage)}};
}

void IabStringsSender::WaitForFirebaseAndSend() {
    if (!firebase_.module || !firebase_.analytics)
        return IsWarn(logger_.get(), this, tag).Log("Firebase is null. IAB strings will not be send.");
    // `Init` may still be running, so only a success already reached leads to an immediate send.
    // Otherwise each `Send` adds a subscription of its own.
    const bool is_ready = firebase_.module->Init().IsSuccess();
    IsInfo(logger_.get(), this, tag).LogFormat("Is Firebase inited? -> {0}", is_ready);
    if (is_ready)
        SendToFirebase();
    else
        waiting_ += firebase_.module->InitSucceed.Subscribe([this] { SendToFirebase(); });
}

void IabStringsSender::SendToFirebase() const {
    if (!strings_)
        return IsWarn(logger_.get(), this, tag)
            .Log("Consent Mode v2 flags are null. Consent choice has not been made yet or you are in the Editor mode");
    using Analytics = engine::outside::IFirebaseAnalytics;
    Analytics::Consent consent;
    // The type is converted by its number, so the order of `ConsentModeV2Type` must stay in step
    // with Firebase's enumeration.
    for (const auto& [type, is_granted] : Flags())
        consent[Analytics::ConsentType(type)] =
            is_granted ? Analytics::ConsentStatus::Granted : Analytics::ConsentStatus::Denied;
    IsInfo(logger_.get(), this, tag).Log("Firebase SetConsent call is going to happen.");
    firebase_.analytics->SetConsent(std::move(consent));
}

} // namespace consent::platform
