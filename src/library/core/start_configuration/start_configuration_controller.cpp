/*
 * Connects the start configuration with the shared parameters: it takes the server address and the
 * controller of the remote configs from them, and puts the decisions back. The controller fills
 * the builder, which checks its settings and creates the module. `BuildModule` then waits for the
 * module's `Load` before it publishes. `SetIsRelease` belongs before all this, as the name of the
 * config depends on the parameter it sets.
 */
#include "library/core/start_configuration/start_configuration_controller.h"

#include "library/core/tasks/waiting.h"

namespace core::start_configuration {

using namespace modules;

StartConfigurationBuilder& StartConfigurationBuilder::SetServerUrl(const std::string& value) {
    BuildConfig& build = config_.build_config;
    // Reads the mode from the config, so the config must be in place before this call. With
    // `is_release` true only the release address is replaced.
    if (!value.empty()) (build.is_release ? build.release_server_url : build.test_server_url) = value;
    return *this;
}

bool StartConfigurationBuilder::Validation() const {
    // Both addresses are needed whatever the build's mode is, because the project config may still
    // switch the mode after this check.
    for (const auto& [name, url] : {std::pair("ReleaseServerUrl", config_.build_config.GetServerUrl(true)),
                                    std::pair("TestServerUrl", config_.build_config.GetServerUrl(false))})
        if (url.empty())
            throw engine::ArgumentError("[StartConfigurationBuilder] Config." + std::string(name) +
                                        " is null or empty");
    if (!general_configs_)
        throw engine::ArgumentError(
            "[StartConfigurationBuilder] IGeneralConfigsController is null or empty. Call SetGeneralConfig");
    return true;
}

std::shared_ptr<StartConfigurationModule> StartConfigurationBuilder::CreateModule(const BuilderInfo& parts) {
    return std::make_shared<StartConfigurationModule>(config_.build_config, general_configs_, bind_parameters_,
                                                      parts.logger);
}

std::vector<ParameterInfo> StartConfigurationController::GetDependenciesParameters() const {
    return {keys::static_device_id,
            keys::general_configs,
            {keys::is_release, TypeParameter::Optional},
            {keys::logger_filter_state, TypeParameter::Optional}};
}

std::vector<ParameterKey> StartConfigurationController::GetAvailableParameters() const {
    return {keys::is_release, keys::server_url, keys::logger_filter_state};
}

void StartConfigurationController::SetIsRelease(bool is_release) {
    if (IsInitCompletedOrInProcess()) throw engine::StateError("Don't call SetIsRelease after init process");
    Observer().SetParameter(keys::is_release, is_release);
}

std::string StartConfigurationController::GetConfigName() const {
    // A missing parameter counts as a release, so only an explicit false adds "Debug" to the name.
    const bool is_release = Observer().GetParameter(keys::is_release, true);
    return ModuleControllerExtension::GetConfigName() + (is_release ? "" : "Debug");
}

void StartConfigurationController::OnInitModule(StartConfigurationBuilder& builder) {
    const auto general_configs = Observer().GetParameter(keys::general_configs);
    // The cast gives null for an object of another type, which `Validation` then refuses.
    builder.SetServerUrl(Observer().GetParameter(keys::server_url))
        .SetGeneralConfig(std::dynamic_pointer_cast<IGeneralConfigsController>(general_configs));
}

engine::Task<std::shared_ptr<IStartConfiguration>> StartConfigurationController::BuildModule(
    StartConfigurationBuilder& builder) {
    const auto module = builder.Build();
    // `Publish` reads what `Load` decides, so it has to come after the wait. When the wait throws,
    // nothing is published.
    co_await tasks::WaitTask(*module->Load(), tasks::OtherEnds::Throw);
    module->Publish(Observer());
    co_return module;
}

} // namespace core::start_configuration
