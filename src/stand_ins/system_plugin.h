#pragma once

#include <set>

#include "engine/device/clipboard.h"
#include "engine/outside/system_plugin.h"

namespace stand_ins {

// What this computer can tell of itself. It has no other applications to find, and shares through its clipboard.
class SystemPlugin : public engine::outside::ISystemPlugin {
public:
    std::set<std::string> installed;
    // 1 lets everything through.
    int interruption_filter = 1;
    bool are_notifications_enabled = true;
    int settings_opened = 0;

    std::string Version() override { return "stand-in"; }

    std::string GetOsReleaseVersion() override;
    std::optional<int> GetApiLevel() override { return std::nullopt; }
    std::string GetDeviceCodeName() override;
    std::string GetDeviceMaxCpu0Freq() override;
    std::optional<Package> GetWebViewPackageInfo() override { return std::nullopt; }

    bool AreNotificationsEnabled() override { return are_notifications_enabled; }
    void GoToPushSettingPage() override { ++settings_opened; }
    int GetInterruptionFilter() override { return interruption_filter; }

    bool IsPackageInstalled(const std::string& package_name) override { return installed.contains(package_name); }
    bool SendText(const std::string& text) override { return engine::device::CopyToClipboard(text); }
};

} // namespace stand_ins
