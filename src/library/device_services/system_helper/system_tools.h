// Questions to the operating system. Nothing here throws: a failure is logged and answered with a default value.
#pragma once

#include "library/device_services/system_helper/guarded_plugin.h"
#include "library/device_services/system_helper/system_info.h"

namespace device_services::system_helper {

// --- this game's notifications ---

class INotificationSettings {
public:
    virtual ~INotificationSettings() = default;
    virtual Result NotificationsEnabled() const = 0;
    virtual Result OpenSettingsWindow() const = 0;
};

class AndroidNotificationSettings final : public INotificationSettings {
public:
    explicit AndroidNotificationSettings(GuardedPlugin plugin) : plugin_(std::move(plugin)) {}
    Result NotificationsEnabled() const override;
    Result OpenSettingsWindow() const override;

private:
    const GuardedPlugin plugin_;
};

// For a game in a browser, which has neither notifications nor a page for them.
class WebGlNotificationSettings final : public INotificationSettings {
public:
    Result NotificationsEnabled() const override { return {}; }
    Result OpenSettingsWindow() const override { return {}; }
};

// --- other applications ---

NAMED_ENUM(NotificationFilterLevel, std::int32_t, Unknown, All, Priority, None, Alarms)

class IApplicationTools {
public:
    // Functions that answer in place of the plug-in. Each may be empty.
    struct Checkers {
        std::function<bool(const std::string& package_name)> is_installed;
        std::function<NotificationFilterLevel()> notification_level;
    };
    IApplicationTools(GuardedPlugin plugin, Checkers checkers)
        : plugin_(std::move(plugin)), checkers_(std::move(checkers)) {}

    Result IsApplicationInstalledWithResult(const std::string& package_name) const;
    bool IsApplicationInstalled(const std::string& package_name) const {
        return IsApplicationInstalledWithResult(package_name).Value;
    }
    NotificationFilterLevel GetNotificationFilterLevel() const;
    bool IsDoNotDisturbEnabled() const { return GetNotificationFilterLevel() > NotificationFilterLevel::All; }

private:
    const GuardedPlugin plugin_;
    const Checkers checkers_;
};

class IShareSheet {
public:
    explicit IShareSheet(GuardedPlugin plugin) : plugin_(std::move(plugin)) {}
    bool TryShareText(const std::string& text) const;

private:
    const GuardedPlugin plugin_;
};

// --- the module ---

class ISystemTools {
public:
    ISystemTools(GuardedPlugin plugin, IApplicationTools::Checkers checkers)
        : plugin_(plugin), notifications_(plugin), applications_(plugin, std::move(checkers)), share_sheet_(plugin) {}

    // Each of these three asks the plug-in anew at every call.
    const INotificationSettings& Notifications() const { return notifications_; }
    const IApplicationTools& Applications() const { return applications_; }
    const IShareSheet& ShareSheet() const { return share_sheet_; }
    // The facts are read at the first call.
    const std::shared_ptr<ISystemInfo>& Info();
    // "undefined" when the plug-in does not tell.
    std::string NativeVersion() const;

private:
    const GuardedPlugin plugin_;
    const AndroidNotificationSettings notifications_;
    const IApplicationTools applications_;
    const IShareSheet share_sheet_;
    std::shared_ptr<ISystemInfo> info_;
};

} // namespace device_services::system_helper
