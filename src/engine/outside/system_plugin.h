#pragma once

#include <optional>
#include <string>

namespace engine::outside {

// The maker's plug-in that asks the operating system what the engine can't. Every call may throw.
class ISystemPlugin {
public:
    virtual ~ISystemPlugin() = default;
    virtual std::string Version() = 0;

    virtual std::string GetOsReleaseVersion() = 0;
    // Android's version number for developers; none on other systems.
    virtual std::optional<int> GetApiLevel() = 0;
    virtual std::string GetDeviceCodeName() = 0;
    // The highest frequency of the first processor core in kilohertz, as the system writes it.
    virtual std::string GetDeviceMaxCpu0Freq() = 0;
    struct Package {
        std::string package_name, version_name;
    };
    virtual std::optional<Package> GetWebViewPackageInfo() = 0;

    virtual bool AreNotificationsEnabled() = 0;
    virtual void GoToPushSettingPage() = 0;
    // The setting "do not disturb", by the system's own numbers.
    virtual int GetInterruptionFilter() = 0;

    virtual bool IsPackageInstalled(const std::string& package_name) = 0;
    // Shares a text with other applications.
    virtual bool SendText(const std::string& text) = 0;
};

} // namespace engine::outside
