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
    // None on a system that does not count them.
    virtual std::optional<int> GetApiLevel() = 0;
    virtual std::string GetDeviceCodeName() = 0;
    // In kilohertz, as the system writes it.
    virtual std::string GetDeviceMaxCpu0Freq() = 0;
    struct Package {
        std::string package_name, version_name;
    };
    virtual std::optional<Package> GetWebViewPackageInfo() = 0;

    virtual bool AreNotificationsEnabled() = 0;
    virtual void GoToPushSettingPage() = 0;
    // How much the player wants to be disturbed, as the system counts it.
    virtual int GetInterruptionFilter() = 0;

    virtual bool IsPackageInstalled(const std::string& package_name) = 0;
    // Offers it to other applications.
    virtual bool SendText(const std::string& text) = 0;
};

} // namespace engine::outside
