/*
 * Passes the game's questions on to the system. Yes-or-no questions go through GuardedPlugin::Ask,
 * which logs an exception and answers "no"; the filter level and the native version have handlers
 * of their own, because their fallback is not a bool. The device facts are read once and then
 * shared.
 */
#include "library/device_services/system_helper/system_tools.h"

#include "library/server/http/messages/secrets.h"

namespace device_services::system_helper {

using core::logging::IsInfo;

Result AndroidNotificationSettings::NotificationsEnabled() const {
    return plugin_.Ask(this, [this] { return plugin_.Get().AreNotificationsEnabled(); });
}

Result AndroidNotificationSettings::OpenSettingsWindow() const {
    IsInfo(plugin_.logger.get(), this, "OpenSettingsWindow").Log("AndroidNotificationSettings: OpenSettingsWindow");
    return plugin_.Ask(this, [this] {
        // The outcome of this call is not looked at, so "yes" means only that it did not throw.
        plugin_.Get().GoToPushSettingPage();
        return true;
    });
}

Result IApplicationTools::IsApplicationInstalledWithResult(const std::string& package_name) const {
    // Returned before `Ask`, so neither the checker nor the plug-in gets an empty name.
    if (package_name.empty()) return {false, std::make_exception_ptr(engine::ArgumentError("packageName is missing"))};
    return plugin_.Ask(this, [&] {
        return checkers_.is_installed ? checkers_.is_installed(package_name)
                                      : plugin_.Get().IsPackageInstalled(package_name);
    });
}

NotificationFilterLevel IApplicationTools::GetNotificationFilterLevel() const {
    try {
        if (checkers_.notification_level) return checkers_.notification_level();
        // The number is cast without a check, so the enumerators must keep the plug-in's order.
        // `IsDoNotDisturbEnabled` relies on it too: `Priority` stands above `All` and counts as
        // on, while the `Unknown` of a failure stands below and counts as off.
        return NotificationFilterLevel(plugin_.Get().GetInterruptionFilter());
    } catch (...) {
        core::logging::IsException(plugin_.logger.get(), this).Log(std::current_exception());
        return NotificationFilterLevel::Unknown;
    }
}

bool IShareSheet::TryShareText(const std::string& text) const {
    // Only the log line is masked; the plug-in gets the text unchanged.
    IsInfo(plugin_.logger.get(), this).Log("Share text: " + server::http::MaskedEmails(text));
    return plugin_.Ask(this, [&] { return plugin_.Get().SendText(text); }).Value;
}

const std::shared_ptr<ISystemInfo>& ISystemTools::Info() {
    if (!info_) info_ = std::make_shared<ISystemInfo>(AndroidSystemInfo(plugin_.plugin, plugin_.logger.get()));
    return info_;
}

std::string ISystemTools::NativeVersion() const {
    try {
        return plugin_.Get().Version();
    } catch (...) {
        return "undefined";
    }
}

} // namespace device_services::system_helper
