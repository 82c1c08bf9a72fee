#include "library/device_services/system_helper/system_tools.h"

#include "library/server/http/messages/secrets.h"

namespace device_services::system_helper {

using core::logging::IsInfo;

std::string Result::ToString() const { return Exception ? engine::Describe(Exception) : core::runtime::ToText(Value); }

engine::outside::ISystemPlugin& ISystemTools::Plugin() const {
    if (!plugin_) throw engine::NullError("There is no system plug-in.");
    return *plugin_;
}

Result ISystemTools::Ask(const std::function<bool()>& question) const {
    try {
        return {question()};
    } catch (...) {
        core::logging::IsException(logger_.get(), this).Log(std::current_exception());
        return {false, std::current_exception()};
    }
}

const std::shared_ptr<ISystemInfo>& ISystemTools::Info() {
    if (!info_) info_ = std::make_shared<ISystemInfo>(AndroidSystemInfo(plugin_, logger_.get()));
    return info_;
}

std::string ISystemTools::NativeVersion() const {
    try {
        return Plugin().Version();
    } catch (...) {
        return "undefined";
    }
}

Result ISystemTools::NotificationsEnabled() const {
    return Ask([this] { return Plugin().AreNotificationsEnabled(); });
}

Result ISystemTools::OpenSettingsWindow() const {
    IsInfo(logger_.get(), this, "OpenSettingsWindow").Log("AndroidNotificationSettings: OpenSettingsWindow");
    return Ask([this] {
        Plugin().GoToPushSettingPage();
        return true;
    });
}

NotificationFilterLevel ISystemTools::GetNotificationFilterLevel() const {
    try {
        if (checkers_.notification_level) return checkers_.notification_level();
        return NotificationFilterLevel(Plugin().GetInterruptionFilter());
    } catch (...) {
        core::logging::IsException(logger_.get(), this).Log(std::current_exception());
        return NotificationFilterLevel::Unknown;
    }
}

Result ISystemTools::IsApplicationInstalledWithResult(const std::string& package_name) const {
    if (package_name.empty()) return {false, std::make_exception_ptr(engine::ArgumentError("packageName is missing"))};
    return Ask([&] {
        return checkers_.is_installed ? checkers_.is_installed(package_name)
                                      : Plugin().IsPackageInstalled(package_name);
    });
}

bool ISystemTools::TryShareText(const std::string& text) const {
    IsInfo(logger_.get(), this).Log("Share text: " + server::http::MaskedEmails(text));
    return Ask([&] { return Plugin().SendText(text); }).Value;
}

} // namespace device_services::system_helper
