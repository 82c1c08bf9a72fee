// Questions to the operating system. Nothing here throws: a failure is logged and has the plainest answer.
#pragma once

#include "library/device_services/system_helper/system_info.h"

namespace device_services::system_helper {

// A no that may be due to a failure.
struct Result {
    bool Value = false;
    std::exception_ptr Exception;

    bool IsException() const { return bool(Exception); }
    explicit operator bool() const { return Value; }
    std::string ToString() const;
};

NAMED_ENUM(NotificationFilterLevel, std::int32_t, Unknown, All, Priority, None, Alarms)

class ISystemTools {
public:
    // In place of the plug-in's answers, where they are given.
    struct Checkers {
        std::function<bool(const std::string& package_name)> is_installed;
        std::function<NotificationFilterLevel()> notification_level;
    };
    // The plug-in may be missing.
    ISystemTools(engine::outside::ISystemPlugin* plugin, Checkers checkers,
                 std::shared_ptr<core::logging::ILogging> logger)
        : plugin_(plugin), checkers_(std::move(checkers)), logger_(std::move(logger)) {}

    // Read when it is first asked for; all else is asked anew each time.
    const std::shared_ptr<ISystemInfo>& Info();
    // "undefined" when the plug-in does not tell.
    std::string NativeVersion() const;

    // --- notifications ---
    Result NotificationsEnabled() const;
    Result OpenSettingsWindow() const;
    NotificationFilterLevel GetNotificationFilterLevel() const;
    bool IsDoNotDisturbEnabled() const { return GetNotificationFilterLevel() > NotificationFilterLevel::All; }

    // --- other applications ---
    Result IsApplicationInstalledWithResult(const std::string& package_name) const;
    bool IsApplicationInstalled(const std::string& package_name) const {
        return IsApplicationInstalledWithResult(package_name).Value;
    }
    bool TryShareText(const std::string& text) const;

private:
    engine::outside::ISystemPlugin& Plugin() const;
    Result Ask(const std::function<bool()>& question) const;

    engine::outside::ISystemPlugin* const plugin_;
    const Checkers checkers_;
    const std::shared_ptr<core::logging::ILogging> logger_;
    std::shared_ptr<ISystemInfo> info_;
};

} // namespace device_services::system_helper
