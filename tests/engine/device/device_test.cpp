/*
 * Checks the device's lasting id, its network state, its language and region, and which addresses
 * it opens. The tests steer the answers from outside, through the data folder, environment
 * variables and a replaceable opener, then call plain functions. That state belongs to the whole
 * process, so each test sets what it needs before it asks.
 */
#include "engine/device/device.h"

#include <gmock/gmock.h>

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "tests/engine/files/temporary_folder.h"

namespace engine::device {
namespace {

TEST(Device, KeepsItsId) {
    const TemporaryFolder folder;
    files::SetDataFolder(folder.path);
    const std::string id = UniqueId();
    EXPECT_EQ(id.size(), 36u);
    EXPECT_EQ(UniqueId(), id);
    // With its folder gone the id must change, which shows that it comes from the file at each
    // call and not from memory.
    std::filesystem::remove_all(folder.path);
    EXPECT_NE(UniqueId(), id);

    std::filesystem::remove(folder.path / "device_id");
    // A folder in the file's place can't be overwritten as a file, so the new id is stored only if
    // the obstacle is cleared first.
    std::filesystem::create_directory(folder.path / "device_id");
    const std::string after_damage = UniqueId();
    EXPECT_EQ(files::ReadFile(folder.path / "device_id"), after_damage);
}

TEST(Device, HasALocalNetworkUnlessATesterSaysOtherwise) {
    setenv("NUMBER_GROVE_NETWORK", "none", 1);
    EXPECT_EQ(NetworkReachability(), Reachability::None);
    unsetenv("NUMBER_GROVE_NETWORK");
    EXPECT_EQ(NetworkReachability(), Reachability::LocalNetwork);
}

TEST(Device, SpeaksTheLanguageOfItsSettings) {
    // Language and region are found apart: sw_KE keeps its KE without a known language, and zh
    // without a region gets US.
    const std::tuple<const char*, Language, const char*> cases[] = {{"de_AT.UTF-8", Language::German, "AT"},
                                                                    {"en_GB", Language::English, "GB"},
                                                                    {"zh_TW.UTF-8", Language::ChineseTraditional, "TW"},
                                                                    {"zh", Language::Chinese, "US"},
                                                                    {"hr_HR", Language::SerboCroatian, "HR"},
                                                                    {"vi_VN", Language::Vietnamese, "VN"},
                                                                    {"sw_KE", Language::Unknown, "KE"},
                                                                    {"fil_PH", Language::Unknown, "PH"},
                                                                    {"C.UTF-8", Language::English, "US"},
                                                                    {"f ", Language::Unknown, "US"}};
    for (const auto& [locale, language, region] : cases) {
        setenv("LC_ALL", locale, 1);
        EXPECT_EQ(SystemLanguage(), language) << locale;
        EXPECT_EQ(Region(), region) << locale;
    }
    EXPECT_EQ(int(Language::Spanish), 34);
    EXPECT_EQ(int(Language::Unknown), 42);
}

TEST(Device, OpensOnlyAddressesOfTheWebAndTheStore) {
    LogCapture log;
    std::vector<std::string> opened;
    SetAddressOpener([&](const std::string& address) {
        opened.push_back(address);
        return true;
    });
    // Two pass and five are refused with one error each. The scheme must stand at the start, and a
    // bare "https:" is not enough.
    for (const char* address : {"https://example.com/privacy?a=b;c", "market://details?id=game", "file:///etc/passwd",
                                "-h", "", "javascript:alert(1)//https://a", "https:"})
        OpenAddress(address);
    // The opener refers to locals of this test, so it has to go before they do.
    SetAddressOpener({});
    EXPECT_THAT(opened, testing::ElementsAre("https://example.com/privacy?a=b;c", "market://details?id=game"));
    EXPECT_EQ(log.Count(LogChannel::Error), 5);
}

} // namespace
} // namespace engine::device
