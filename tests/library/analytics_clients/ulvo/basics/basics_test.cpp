/*
 * Checks the helpers beneath the Ulvo client: its encryption settings, rounding of times, device
 * language and time zone, and pause reports. Locale and zone are read from the process
 * environment, so Environment swaps a variable for one scope and restores it.
 */
#include "library/analytics_clients/ulvo/basics/system_info.h"
#include "library/analytics_clients/ulvo/basics/tools.h"
#include "tests/library/analytics_clients/ulvo/test_device.h"

namespace ulvo {
namespace {

TEST(UlvoBasics, SecretsThatAreMissingOrNoBase64AreRefusedWithoutBeingShown) {
    const TestSecrets secrets;
    UMDSettings keyless = secrets.Settings(), garbled = secrets.Settings();
    keyless.queue_key.clear();
    // An exclamation mark is outside the Base64 alphabet, so this secret cannot be decoded; the
    // error must not quote it.
    garbled.signing_secret.push_back("!");
    EXPECT_THROW(UMDCrypt{keyless}, engine::ArgumentError);
    EXPECT_THAT([&] { UMDCrypt{garbled}; }, testing::ThrowsMessage<engine::ArgumentError>(
                                                testing::Not(testing::HasSubstr(garbled.signing_secret[0]))));

    const UMDCrypt crypt(secrets.Settings());
    EXPECT_TRUE(crypt.IsJSonCrypted(crypt.Crypted("[1]")));
    EXPECT_FALSE(crypt.IsXmlCrypted("<?xml"));
    EXPECT_EQ(UMDCrypt::CryptMd5("ä"), "8419b71c87a225a2c70b50486fbee545");
}

TEST(UlvoBasics, SecondsAreRoundedWithHalvesToEven) {
    // Ties go to the even neighbour: 10.5 gives 10 but 11.5 gives 12. Times before 1970 become 0,
    // as the result is unsigned.
    for (const auto& [seconds, rounded] : {std::pair(10.4, 10u), {10.5, 10u}, {11.5, 12u}, {10.6, 11u}, {-5, 0u}})
        EXPECT_EQ(UMDTools::SecondsFromUnixEra(engine::DateTime::FromUnixSeconds(seconds)), rounded) << seconds;
}

// Puts back what was there.
struct Environment {
    Environment(const char* name, const char* value) : name(name) {
        // Copied at once, because setenv may overwrite the text that getenv points to.
        if (const char* const present = std::getenv(name)) before = present;
        setenv(name, value, 1);
        tzset();
    }
    ~Environment() {
        before ? setenv(name, before->c_str(), 1) : unsetenv(name);
        // The C library keeps the zone it has read until tzset makes it look at TZ again.
        tzset();
    }
    const char* name;
    std::optional<std::string> before;
};

TEST(UlvoBasics, ReportsTheDevicesLanguageAndTimeZone) {
    // POSIX zones count westward, so the sign turns: "ABC-05:45" lies east, 5 * 60 + 45 = 345
    // minutes.
    for (const auto& [zone, minutes] : {std::pair("ABC-05:45", 345), {"ABC+03:30", -210}}) {
        const Environment set("TZ", zone);
        EXPECT_EQ(SystemInfoUtils::Timezone(), minutes);
    }
    for (const auto& [locale, code] :
         {std::pair("ja_JP.UTF-8", "ja"), {"de", "de"}, {"C.UTF-8", "en"}, {"POSIX", "en"}}) {
        const Environment set("LC_ALL", locale);
        EXPECT_EQ(SystemInfoUtils::Locale(), code);
    }
}

TEST(UlvoBasics, PausesAreReportedFromTheSecondFrameOnAndOnlyWhenTheyChange) {
    engine::scene::World world;
    UMDUpdateManager host;
    std::vector<bool> told;
    const auto listening = host.ApplicationPause.Subscribe([&](bool is_paused) { told.push_back(is_paused); });
    world.SetPaused(false);
    world.Step(0.1f);
    for (const bool is_paused : {true, true, false}) world.SetPaused(is_paused);
    // The call before the first Step goes unreported, and the repeated true is told once.
    EXPECT_THAT(told, testing::ElementsAre(true, false));
}

} // namespace
} // namespace ulvo
