#include <SDL.h>

#include "library/device_services/system_helper/module.h"
#include "stand_ins/phone/system_plugin.h"
#include "tests/library/core/modules/module_test.h"

namespace device_services::system_helper {
namespace {

using namespace core::modules;
using testing::ElementsAre;

struct Phone final : stand_ins::phone::SystemPlugin {
    std::optional<int> GetApiLevel() override {
        if (api_level < 0) throw engine::Error("hidden");
        return api_level;
    }
    std::string GetDeviceMaxCpu0Freq() override { return kilohertz; }
    std::optional<Package> GetWebViewPackageInfo() override { return Package{"web.view", "99"}; }
    bool SendText(const std::string& text) override { return text == "Come and play"; }

    int api_level = 21;
    std::string kilohertz = "1800000";
};

class SystemHelper : public ModuleTest {
protected:
    ISystemTools& Build(engine::outside::ISystemPlugin& plugin) {
        return *Begin<SystemHelperController>([&](auto& builder) { builder.SetPlugin(plugin); })->GetModule();
    }
    Phone phone;
};

TEST_F(SystemHelper, PublishesWhatThePhoneTells) {
    phone.installed = {"other.game"};
    Build(phone);
    const Parameters& info = *shared.GetParameter(keys::system_info);
    EXPECT_EQ(GetAndroidApiLevel(info), 21);
    EXPECT_EQ(GetAndroidMaxCpu0FrequencyMhz(info), 1800);
    EXPECT_EQ(GetAndroidWebViewImplementation(info) + " " + GetAndroidWebViewVersion(info), "web.view 99");
    const auto is_installed = shared.GetParameter(keys::application_install_checker);
    EXPECT_TRUE(is_installed("other.game"));
    EXPECT_FALSE(is_installed("third.game"));
}

TEST_F(SystemHelper, AFactThatFailsLeavesTheOthers) {
    phone.api_level = -1;
    phone.kilohertz = "fast";
    const ISystemInfo& info = *Build(phone).Info();
    EXPECT_THAT(info.Keys(), ElementsAre("OsVersion", "DeviceCodeName", "MaxCpu0FrequencyMhz", "WebViewImplementation",
                                         "NativeHelperVersion"));
    EXPECT_EQ(GetAndroidMaxCpu0FrequencyMhz(info), -1);
    EXPECT_EQ(GetAndroidWebViewImplementation(info), "WebView (OS-bundled)");
    EXPECT_EQ(Logged("Warning: Error on get ApiLevel"), 1);
}

TEST_F(SystemHelper, ThisComputerClaimsNothingThatItLacks) {
    stand_ins::phone::SystemPlugin computer;
    const ISystemInfo& info = *Build(computer).Info();
    EXPECT_NE(GetOsVersion(info), "");
    EXPECT_FALSE(info.Exists(InfoKeys::ApiLevel));
    EXPECT_EQ(GetAndroidWebViewImplementation(info), "");
    EXPECT_EQ(Logged("Warning: "), 0);
}

TEST_F(SystemHelper, ThisComputerSharesThroughItsClipboard) {
    stand_ins::phone::SystemPlugin computer;
    ASSERT_TRUE(device.TakePicture()) << "there is no clipboard without a window";
    EXPECT_TRUE(Build(computer).ShareSheet().TryShareText("Come and play, ann@example.org"));
    const std::unique_ptr<char, decltype(&SDL_free)> copied(SDL_GetClipboardText(), SDL_free);
    EXPECT_STREQ(copied.get(), "Come and play, ann@example.org");
    EXPECT_EQ(Logged("Share text: Come and play, ***"), 1);
}

TEST_F(SystemHelper, AsksThePhoneAnewEachTime) {
    const ISystemTools& tools = Build(phone);
    std::vector<bool> is_quiet;
    int& filter = phone.behaviour.interruption_filter;
    for (filter = 0; filter <= 4; ++filter) is_quiet.push_back(tools.Applications().IsDoNotDisturbEnabled());
    EXPECT_THAT(is_quiet, ElementsAre(false, false, true, true, true));
    EXPECT_TRUE(tools.Notifications().OpenSettingsWindow());
    EXPECT_EQ(phone.settings_opened, 1);
    EXPECT_TRUE(tools.ShareSheet().TryShareText("Come and play"));

    phone.installed = {""};
    EXPECT_THAT(tools.Applications().IsApplicationInstalledWithResult("").ToString(),
                testing::HasSubstr("packageName"));
}

TEST_F(SystemHelper, WithoutAPlugInEveryAnswerIsThePlainest) {
    ISystemTools& tools = *Begin<SystemHelperController>([](SystemHelperBuilder& builder) {
                               builder.SetApplicationInstallationChecker([](auto& name) { return name.at(4) == '!'; });
                           })->GetModule();
    EXPECT_EQ(shared.GetParameter(keys::system_info), tools.Info());
    EXPECT_TRUE(tools.Info()->Keys().empty());
    EXPECT_TRUE(tools.Notifications().NotificationsEnabled().IsException());
    EXPECT_FALSE(tools.Notifications().OpenSettingsWindow());
    EXPECT_FALSE(tools.ShareSheet().TryShareText("Come and play"));
    EXPECT_EQ(tools.Applications().GetNotificationFilterLevel(), NotificationFilterLevel::Unknown);
    EXPECT_TRUE(tools.Applications().IsApplicationInstalled("game!"));
    EXPECT_TRUE(tools.Applications().IsApplicationInstalledWithResult("g").IsException());
}

} // namespace
} // namespace device_services::system_helper
