/*
 * Feeds the parameters of the game into the builder of the diagnostic center and shares the
 * finished center's logger with the other modules. OnInitModule fetches the external config and
 * sets up a node for each part, BuildModule may wait for that config before it builds, and
 * OnPostInitModule publishes the logger. The external config is kept in external_config_ between
 * the first two steps, so their order matters.
 */
#include "library/diagnostics/controller.h"

#include "engine/base/log_listener.h"
#include "engine/base/text.h"
#include "library/core/device_info/device_info.h"
#include "library/diagnostics/glitches/glitches_module.h"
#include "library/diagnostics/lags/lags_module.h"
#include "library/diagnostics/logs/log_module.h"
#include "library/diagnostics/reports/reports_module.h"
#include "library/diagnostics/reports/snapshots/app_state_module.h"

namespace diagnostics {

namespace keys = core::modules::keys;

// Ignored once the initialisation has begun, because the config name and the builder depend on
// this flag.
void DiagnosticCenterController::SetDebugMode(bool is_debug) {
    if (!IsInitCompletedOrInProcess()) Observer().SetParameter(keys::diagnostics_is_debug, is_debug);
}

std::vector<core::modules::ParameterInfo> DiagnosticCenterController::GetDependenciesParameters() const {
    constexpr auto optional = core::modules::TypeParameter::Optional;
    return {keys::static_device_id,
            keys::server_url,
            keys::project_uid,
            {keys::reports_project_uid, optional},
            {keys::reports_server_url, optional},
            {keys::session_number, optional},
            keys::ulvo_send_method,
            {keys::base_config_getter, optional},
            {keys::diagnostics_is_debug, optional},
            {keys::diagnostics_config_name, optional},
            keys::is_release};
}

bool DiagnosticCenterController::IsDebugMode() const {
    // The inner value is only the fallback for a missing "is_release". With is_release = true the
    // answer is false, even if diagnostics_is_debug is true. Without is_release,
    // diagnostics_is_debug = true is negated twice and gives true.
    return !Observer().GetParameter(keys::is_release, !Observer().GetParameter(keys::diagnostics_is_debug));
}

std::string DiagnosticCenterController::GetConfigName() const {
    // A name given by the game wins. Otherwise the debug mode picks between two packaged configs.
    return Observer().GetParameter(keys::diagnostics_config_name, Id() + (IsDebugMode() ? "Config_Debug" : "Config"));
}

std::string DiagnosticCenterController::BuildNumber() const {
    const auto resources = Observer().GetParameter<engine::assets::Assets>();
    const auto file = resources ? resources->Resource<engine::assets::TextAsset>("buildnumber") : nullptr;
    return file ? std::string(engine::Trimmed(file->text)) : "";
}

void DiagnosticCenterController::OnInitModule(DiagnosticCenterBuilder& builder) {
    if (IsDebugMode()) engine::SetConsoleLines(engine::ConsoleLines::All);
    // The getter is optional. Without it external_config_ stays null, and BuildModule has nothing
    // to wait for.
    if (const auto get_config = Observer().GetParameter(keys::base_config_getter))
        external_config_ = get_config(builder.GetConfig().external_config_name);
    // -1 stands for a session number that the game did not give.
    builder.SetSessionNumber(Observer().GetParameter(keys::session_number, -1))
        .SetDebugMode(IsDebugMode())
        .SetExternalConfig(external_config_);

    builder.Node<logs::LogsBuilder>();
    // Reports may go to a project and server of their own. Each of the two falls back separately
    // to the general parameter, so a game can change the address and keep the project.
    builder.Node<reports::ReportsBuilder>()
        .SetProjectUid(Observer().GetParameter(keys::reports_project_uid, Observer().GetParameter(keys::project_uid)))
        .SetUploadUrl(Observer().GetParameter(keys::reports_server_url, Observer().GetParameter(keys::server_url)))
        .SetAppNumber(BuildNumber())
        .SetUlvoCallback(Observer().GetParameter(keys::ulvo_send_method));
    builder.Node<reports::AppStateBuilder>().SetDeviceId(
        core::device_info::PublicDeviceId(Observer().GetParameter(keys::static_device_id)));
    builder.Node<glitches::GlitchesBuilder>();
    builder.Node<lags::MonitorLagsBuilder>();
}

engine::Task<std::shared_ptr<DiagnosticCenterModule>> DiagnosticCenterController::BuildModule(
    DiagnosticCenterBuilder& builder) {
    // Testers want the server's settings from the first line on. Without them the packaged ones will do.
    if (external_config_ && IsDebugMode()) try {
            // Outside debug mode the build does not wait, so a slow server cannot hold up the
            // start.
            co_await external_config_->LoadTask();
        } catch (const std::exception& failure) {
            // The failure ends here, and the center is still built.
            engine::LogWarning("diagnostics.DiagnosticCenterController",
                               std::string("No config from the server: ") + failure.what());
        }
    co_return builder.Build();
}

void DiagnosticCenterController::OnPostInitModule(DiagnosticCenterModule& module) {
    // Without the log node there is no logger to share.
    if (!module.Logs) return;
    // A logger that is already registered is not replaced, since others may hold it. If it is a
    // proxy, it is pointed at the log of the center, which reaches its holders too. Any other kind
    // stays as it is.
    if (!Observer().IsExistParameter(keys::logger))
        Observer().SetParameter(keys::logger, module.Logs->Logger());
    else if (const auto proxy = dynamic_pointer_cast<core::logging::LoggerProxy>(Observer().GetParameter(keys::logger)))
        proxy->Set(module.Logs->Logger());
}

} // namespace diagnostics
