#pragma once

#include <set>

#include "engine/device/clipboard.h"
#include "engine/outside/system_plugin.h"
#include "stand_ins/common/own_files.h"

namespace stand_ins::phone {

// Tells what this computer knows of itself. Of other applications it finds only the made-up games, and it shares texts
// by copying them to the clipboard.
class SystemPlugin : public engine::outside::ISystemPlugin {
public:
    struct Behaviour {
        // With 1 the player wants all notifications.
        int interruption_filter = 1;
        bool are_notifications_enabled = true;

        static void Describe(auto& type) {
            type.Field("interruption_filter", &Behaviour::interruption_filter);
            type.Field("are_notifications_enabled", &Behaviour::are_notifications_enabled);
        }
    };
    Behaviour behaviour = ReadBehaviour<Behaviour>("SystemPlugin");

    std::set<std::string> installed;
    int settings_opened = 0;

    std::string Version() override { return "stand-in"; }

    std::string GetOsReleaseVersion() override;
    std::optional<int> GetApiLevel() override { return std::nullopt; }
    std::string GetDeviceCodeName() override;
    std::string GetDeviceMaxCpu0Freq() override;
    std::optional<Package> GetWebViewPackageInfo() override { return std::nullopt; }

    bool AreNotificationsEnabled() override { return behaviour.are_notifications_enabled; }
    void GoToPushSettingPage() override { ++settings_opened; }
    int GetInterruptionFilter() override { return behaviour.interruption_filter; }

    bool IsPackageInstalled(const std::string& package_name) override { return installed.contains(package_name); }
    bool SendText(const std::string& text) override { return engine::device::CopyToClipboard(text); }
};

} // namespace stand_ins::phone
