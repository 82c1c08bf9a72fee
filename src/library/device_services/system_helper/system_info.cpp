/*
 * Collects facts about an Android device from the plug-in into a dictionary, which ISystemInfo
 * then offers by key. Each fact is read under a guard of its own, so that a failure leaves a
 * warning and the reading goes on. The API level must be read before the web view, because it
 * decides how the web view is described. The getters at the end look the same keys up in any
 * Parameters, not only in an ISystemInfo.
 */
#include "library/device_services/system_helper/system_info.h"

#include "engine/device/device.h"

namespace device_services::system_helper {

using core::logging::ILogging;
using engine::Dictionary;
using engine::outside::ISystemPlugin;

constexpr const char* sender = "AndroidSystemInfo";
// Before it, the web view was a part of the system.
constexpr int lollypop_version_code = 21;

std::vector<std::string> ISystemInfo::Keys() const {
    std::vector<std::string> keys;
    for (const auto& [key, value] : values_) keys.push_back(key);
    return keys;
}

// The text "1800000" becomes 1800. Text that is not a number is logged and gives -1, so the key
// exists all the same.
static float MegahertzOf(const std::string& kilohertz, ILogging* logger) {
    if (const auto number = engine::ParseNumber<float>(kilohertz)) return *number / 1000;
    core::logging::IsInfo(logger, sender).Log("MaxCpu0Freq=(" + kilohertz + ") in UpdateInfo not parsed properly");
    return -1;
}

// At level 19 one fixed text is stored and no version. From 21 on, or when the plug-in gives no
// level, the package is asked for; without one, an empty `Package` supplies both values.
static void AddWebView(Dictionary& values, ISystemPlugin& plugin, std::optional<int> api_level) {
    if (api_level && *api_level < lollypop_version_code)
        return values.Append(InfoKeys::WebViewImplementation, "WebView (OS-bundled)");
    const auto package = plugin.GetWebViewPackageInfo().value_or(ISystemPlugin::Package());
    values.Append(InfoKeys::WebViewImplementation, package.package_name);
    values.Append(InfoKeys::WebViewVersion, package.version_name);
}

ISystemInfo AndroidSystemInfo(ISystemPlugin* plugin, ILogging* logger) {
    if (!plugin) {
        core::logging::IsException(logger, sender).Log("There is no system plug-in.");
        return ISystemInfo({});
    }
    // The reads come as lambdas so that the calls to the plug-in run inside this `try`; a value
    // computed as an argument would throw past it.
    const auto guarded = [logger](const std::string& complaint, auto read) {
        try {
            read();
        } catch (...) {
            core::logging::IsWarn(logger, sender).Log(complaint + ": " + engine::Describe(std::current_exception()));
        }
    };
    Dictionary values;
    guarded("Error on get OsVersion", [&] { values.Append(InfoKeys::OsVersion, plugin->GetOsReleaseVersion()); });
    std::optional<int> api_level = 0;
    guarded("Error on get ApiLevel", [&] {
        api_level = plugin->GetApiLevel();
        if (api_level) values.Append(InfoKeys::ApiLevel, *api_level);
    });
    guarded("Error on get DeviceCodeName",
            [&] { values.Append(InfoKeys::DeviceCodeName, plugin->GetDeviceCodeName()); });
    guarded("Error on get MaxCpu0FrequencyMhz",
            [&] { values.Append(InfoKeys::MaxCpu0FrequencyMhz, MegahertzOf(plugin->GetDeviceMaxCpu0Freq(), logger)); });
    guarded("Error on get WebViewImplementation", [&] { AddWebView(values, *plugin, api_level); });
    guarded("Error in GetNativeHelperVersion",
            [&] { values.Append(InfoKeys::NativeHelperVersion, plugin->Version()); });
    return ISystemInfo(std::move(values));
}

ISystemInfo DefaultSystemInfo() { return ISystemInfo({{InfoKeys::OsVersion, engine::device::OperatingSystem()}}); }

std::string GetOsVersion(const Parameters& info) { return info.Get<std::string>(InfoKeys::OsVersion); }
int GetAndroidApiLevel(const Parameters& info) { return info.Get<int>(InfoKeys::ApiLevel); }
std::string GetAndroidDeviceCodeName(const Parameters& info) { return info.Get<std::string>(InfoKeys::DeviceCodeName); }
float GetAndroidMaxCpu0FrequencyMhz(const Parameters& info) { return info.Get<float>(InfoKeys::MaxCpu0FrequencyMhz); }
std::string GetAndroidWebViewImplementation(const Parameters& info) {
    return info.Get<std::string>(InfoKeys::WebViewImplementation);
}
std::string GetAndroidWebViewVersion(const Parameters& info) { return info.Get<std::string>(InfoKeys::WebViewVersion); }

} // namespace device_services::system_helper
