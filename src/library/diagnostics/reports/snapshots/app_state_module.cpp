/*
 * Builds the app state part of the center in two passes. OnBuild creates the custom keys and
 * publishes the module, so both exist whether or not reports are built; OnCrossBuild then sets the
 * write interval and hands the providers to the reports manager. The ids are kept as functions in
 * the shared parameters, and AppInfoProvider asks for them when it runs.
 */
#include "library/diagnostics/reports/snapshots/app_state_module.h"

#include "engine/device/device.h"
#include "library/core/device_info/device_info.h"
#include "library/diagnostics/reports/reports_module.h"
#include "library/diagnostics/reports/sources/session_item.h"

namespace diagnostics::reports {

std::string AppStateParameters::DeviceId() const {
    // Only a missing value leads to the id of the device. A function that answers with an empty
    // text still wins, and that empty text is returned.
    const auto id = device_id ? device_id() : std::nullopt;
    return id ? *id : core::device_info::PublicDeviceId(engine::device::UniqueId());
}

std::string AppStateParameters::FacebookId() const { return facebook_id ? facebook_id().value_or("") : ""; }

void AppStateParameters::SetTimeUpdate(float seconds) {
    time_update_ = std::max(seconds, ModuleSettings::min_time_update_app_state);
}

AppStateBuilder& AppStateBuilder::SetDeviceId(AppStateParameters::Id id) {
    module_->parameters.device_id = std::move(id);
    return *this;
}

AppStateBuilder& AppStateBuilder::SetDeviceId(std::string id) {
    return SetDeviceId([id = std::move(id)] { return id; });
}

AppStateBuilder& AppStateBuilder::SetFacebookId(AppStateParameters::Id id) {
    module_->parameters.facebook_id = std::move(id);
    return *this;
}

AppStateBuilder& AppStateBuilder::SetFacebookId(std::string id) {
    return SetFacebookId([id = std::move(id)] { return id; });
}

void AppStateBuilder::OnBuild() {
    module_->parameters.user_keys = std::make_shared<CustomKeysProvider>(Center().Services());
    // Lets the configuration switch the keys on and off through OnUpdateParameters.
    Center().Configuration().Updater().Registry(*module_->parameters.user_keys);
    Center().AppStates = module_;
}

void AppStateBuilder::OnCrossBuild() {
    ModuleParameters& services = Center().Services();
    module_->parameters.SetTimeUpdate(float(Apply().GetConfig().time_to_update_app_state));
    services.app_helper.Updater().SetInterval(module_->parameters.TimeUpdate());
    // The check has to come before the providers are made, because the constructor of
    // AppInfoProvider reads the app number through Reports.
    if (!Center().Reports) return;
    ReportsManager& reports = Center().Reports->Manager();
    reports.RegisterReportInfoProvider(std::make_shared<DeviceInfoProvider>(services));
    reports.RegisterReportInfoProvider(std::make_shared<AppInfoProvider>(services));
    reports.RegisterReportInfoProvider(std::make_shared<ReportInfoProvider>("Logs", services.session_manager, "Logs"));
    reports.RegisterReportInfoProvider(module_->parameters.user_keys);
}

} // namespace diagnostics::reports
