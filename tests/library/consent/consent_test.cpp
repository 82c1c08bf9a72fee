// The parts of the consent module by themselves. tests/game/ads/consent_test.cpp plays the whole.
#include <gmock/gmock.h>
#include <unistd.h>

#include "engine/data/json.h"
#include "engine/scene/world.h"
#include "library/consent/local_storage.h"
#include "library/consent/module.h"
#include "library/consent/requests.h"
#include "library/consent/tracking/module.h"

namespace consent {
namespace {

using popup::ViewTextsParseHelper;
using tracking::AppTrackingStatus;

// Order doesn't matter, unknown elements are skipped, and the first of two headers counts. In the
// body, the backslash and n become a line break, and the tags of <b> go while its text stays.
TEST(ConsentTexts, TheFourElementsAreRead) {
    const auto texts = ViewTextsParseHelper::ParseData(
        R"(<?xml version="1.0"?><gdpr><other>O</other><body>One\ntwo &amp; <b>three</b></body><header>H</header>)"
        R"(<header>late</header><button_yes><![CDATA[<Y>]]></button_yes><button_more>&#228;</button_more></gdpr>)",
        nullptr);
    ASSERT_TRUE(texts);
    // The fields come as header, body, "more" button and "yes" button, which is not the order in
    // the XML.
    EXPECT_THAT(*texts, testing::FieldsAre("H", "One\ntwo & three", "ä", "<Y>", testing::_));
}

TEST(ConsentTexts, DamagedAndHostileOnesGiveNothing) {
    // The other three elements are there but empty, which is enough, as the next assertion shows.
    const auto with_body = [](const std::string& body, const std::string& root = "gdpr") {
        return "<" + root + "><header/><button_yes/><button_more/><body>" + body + "</body></" + root + ">";
    };
    const std::string whole = with_body("B");
    // Without this check, the refusals below could have some other cause than the damage.
    ASSERT_TRUE(ViewTextsParseHelper::ParseData(whole, nullptr));
    // Tries each proper beginning of the text, from nothing up to all but its last character.
    for (std::size_t length = 0; length < whole.size(); ++length)
        EXPECT_FALSE(ViewTextsParseHelper::ParseData(whole.substr(0, length), nullptr)) << length;

    for (const std::string& text : {
             popup::LocalizedViewData::Default().raw_data,
             with_body("B", "other"),
             with_body("\xff\xfe"),
             with_body(std::string(1, '\0')),
             with_body(std::string(ViewTextsParseHelper::longest_text, 'B')),
             R"(<!DOCTYPE gdpr [<!ENTITY file SYSTEM "file:///etc/passwd">]>)" + with_body("&file;"),
             R"(<!DOCTYPE gdpr [<!ENTITY a "aaaa"><!ENTITY b "&a;&a;&a;&a;">]>)" + with_body("&b;"),
         })
        EXPECT_FALSE(ViewTextsParseHelper::ParseData(text, nullptr)) << text.substr(0, 100);
}

TEST(ConsentRequests, LanguagesHaveTheBackendsCodes) {
    using enum engine::device::Language;
    // Some codes are those of countries and not of languages, such as UA for Ukrainian and BY for
    // Belarusian. An unknown language falls back to EN.
    for (const auto& [language, code] : {std::pair(Afrikaans, "AF"),
                                         {Belarusian, "BY"},
                                         {German, "DE"},
                                         {Spanish, "ES"},
                                         {Ukrainian, "UA"},
                                         {ChineseTraditional, "CN"},
                                         {Unknown, "EN"}})
        EXPECT_EQ(LanguageHelper::ConvertLanguage(language), code);
}

struct ConsentOnDevice : testing::Test {
    ConsentOnDevice() { engine::files::SetDataFolder(folder); }
    ~ConsentOnDevice() override {
        engine::files::SetDataFolder({});
        std::filesystem::remove_all(folder);
    }
    // Builds a new LocalStorage at each call, so the answer comes from what is stored, as it would
    // in another run. The tuple holds the status, whether consent is required, and whether the
    // server has been told.
    auto StoredFor(core::io::DataStorage& module_storage, const char* device_id) {
        const LocalStorage storage(module_storage, &preferences, device_id, nullptr);
        return std::tuple(storage.Status(), storage.IsConsentRequired(), storage.IsSyncWithServer());
    }

    // The process id keeps test programs that run side by side out of each other's folder.
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("consent_test_" + std::to_string(getpid()));
    engine::scene::World world;
    engine::files::Preferences preferences{folder / "preferences.json"};
};

TEST_F(ConsentOnDevice, AnAnswerOfAnEarlierVersionIsTakenOverOnceAndForOneDevice) {
    using enum UserConsentStatus;
    core::io::DataStorage storage(/*crypt=*/false, "Consent");
    // The older form is a bare number in the module's storage. Device "a" asks first and takes it
    // over as approved, so nothing is left for "b".
    storage.Save("gdpr_consent", "1");
    EXPECT_EQ(StoredFor(storage, "a"), std::tuple(Approved, true, true));
    EXPECT_EQ(StoredFor(storage, "b"), std::tuple(Undefined, true, false));

    // The other older place is the preferences, where 2 means declined. "b" takes these values
    // over and their keys go, while "a" keeps its own answer.
    preferences.Set("gdpr_consent", 2);
    preferences.Set("gdpr_is_consent_required", 0);
    preferences.Set("gdpr_sync", 0);
    EXPECT_EQ(StoredFor(storage, "b"), std::tuple(Declined, false, false));
    EXPECT_FALSE(preferences.Has("gdpr_sync"));
    EXPECT_EQ(StoredFor(storage, "a"), std::tuple(Approved, true, true));

    // A number that stands for no known answer gives Undefined, even to "a", which had approved
    // before.
    storage.Save("gdpr_consent", "7");
    EXPECT_EQ(std::get<0>(StoredFor(storage, "a")), Undefined);
}

TEST_F(ConsentOnDevice, AnalyticsHearsWhatThePurposesAllow) {
    const platform::IABTCFStrings strings(preferences);
    // Shortens the four attributes to their first letters, in the order of the keys, so "gddd"
    // means that only adStorage is granted.
    const auto told = [](const platform::IABTCFStrings* source) {
        const auto attributes = platform::IabStringsSender(source, {}, nullptr).CollectIabStrings();
        std::string initials;
        for (const char* const key : {"adStorage", "analyticsStorage", "adUserData", "adPersonalization"})
            initials += attributes.Find(key)->As<std::string>().front();
        return initials;
    };
    // Granted, denied, unspecified.
    for (const auto& [purposes, expected] :
         {std::pair("", "gggg"), {"1111111111", "gdgg"}, {"1", "gddd"}, {"0011", "dddg"}, {"0000001", "dddd"}}) {
        // Position n of the string is the consent to purpose n. "1" grants adStorage alone and
        // "0011" adPersonalization alone, while the seventh by itself grants nothing. Analytics
        // stays denied even when ten purposes are allowed.
        preferences.Set("IABTCF_PurposeConsents", purposes);
        EXPECT_EQ(told(&strings), expected) << purposes;
    }
    // Without a source the attributes are unspecified, which is not the same as denied.
    EXPECT_EQ(told(nullptr), "uuuu");
}

TEST_F(ConsentOnDevice, TheModuleIsNotBuiltWithoutABackendClient) {
    engine::LogCapture log;
    EXPECT_THROW(PersonalDataConsentBuilder().Build(), engine::NullError);
}

// Keeps the callbacks instead of answering, so the test decides when an answer comes and what it
// says. The status is set apart from them, so that the two can disagree.
struct AskingPlatform final : engine::outside::ITrackingAuthorization {
    void RequestTrackingAuthorization(std::function<void(AppTrackingStatus)> callback) override {
        callbacks.push_back(std::move(callback));
    }
    AppTrackingStatus TrackingAuthorizationStatus() const override { return status; }
    std::optional<std::string> IdentifierForAdvertising() const override { return "id"; }
    bool IsApplicationStateActive() const override { return true; }

    AppTrackingStatus status = AppTrackingStatus::NOT_DETERMINED;
    std::vector<std::function<void(AppTrackingStatus)>> callbacks;
};

TEST_F(ConsentOnDevice, ATrackingRequestEndsOnlyWhenTheSystemHasThePlayersAnswer) {
    engine::LogCapture log;
    AskingPlatform platform;
    const auto module = tracking::AppTrackingTransparencyBuilder().SetPlatform(platform).Build();
    int completions = 0;
    const auto listening = module->StatusRequestCompleted.Subscribe([&] { ++completions; });
    const auto wait = [&] {
        // Twenty steps of 0.05 make one second of world time.
        for (int step = 0; step < 20; ++step) world.Step(0.05f);
    };

    module->RunStatusRequest();
    module->RunStatusRequest();
    // The second call joined the request that was already waiting.
    ASSERT_EQ(platform.callbacks.size(), 1);
    // An answer that decides nothing makes the module ask again after a while.
    platform.callbacks[0](AppTrackingStatus::NOT_DETERMINED);
    wait();
    ASSERT_EQ(platform.callbacks.size(), 2);
    // The callback says denied, but the system's own status is still undetermined, so the request
    // must not end.
    platform.callbacks[1](AppTrackingStatus::DENIED);
    wait();
    EXPECT_EQ(completions, 0);

    platform.status = AppTrackingStatus::AUTHORIZED;
    wait();
    // The same callback is called a second time. The module must log the duplicate and still
    // report only one completion.
    platform.callbacks[1](AppTrackingStatus::AUTHORIZED);
    wait();
    EXPECT_EQ(completions, 1);
    EXPECT_TRUE(module->IsAvailableId());
    EXPECT_EQ(log.Count(engine::LogChannel::Error, "duplicate status"), 1);
}

} // namespace
} // namespace consent
