// How the start configuration is set up and becomes one of the library modules.
#pragma once

#include "library/core/modules/module_controller.h"
#include "library/core/start_configuration/start_configuration_module.h"

namespace core::start_configuration {

class StartConfigurationBuilder final
    : public modules::ModuleBuilder<StartConfigurationBuilder, StartConfigurationModule, Config> {
public:
    StartConfigurationBuilder& SetBindParameters(std::shared_ptr<const BindParameters> value) {
        return Set(bind_parameters_, std::move(value));
    }
    StartConfigurationBuilder& SetGeneralConfig(std::shared_ptr<IGeneralConfigsController> value) {
        return Set(general_configs_, std::move(value));
    }
    // Sets the address for releases or that for tests, depending on `is_release` of the config. An empty address
    // changes nothing.
    StartConfigurationBuilder& SetServerUrl(const std::string& value);

private:
    modules::ModuleInfo GetModuleInfo() const override { return {"StartConfiguration", "1.2.2"}; }
    bool Validation() const override;
    std::shared_ptr<StartConfigurationModule> CreateModule(const modules::BuilderInfo& parts) override;

    std::shared_ptr<const BindParameters> bind_parameters_ = std::make_shared<BindParameters>();
    std::shared_ptr<IGeneralConfigsController> general_configs_;
};

// Begins after the remote configs have a controller, and ends before any module that talks to a server begins.
class StartConfigurationController final
    : public modules::ModuleControllerExtension<IStartConfiguration, StartConfigurationBuilder> {
public:
    explicit StartConfigurationController(modules::DynamicParametersObserver& observer)
        : ModuleControllerExtension(observer, "StartConfiguration") {}
    std::vector<modules::ParameterInfo> GetDependenciesParameters() const override;
    std::vector<modules::ParameterKey> GetAvailableParameters() const override;

    // Throws `StateError` once the initialisation has begun.
    void SetIsRelease(bool is_release);

private:
    std::string GetConfigName() const override;
    void OnInitModule(StartConfigurationBuilder& builder) override;
    engine::Task<std::shared_ptr<IStartConfiguration>> BuildModule(StartConfigurationBuilder& builder) override;
};

} // namespace core::start_configuration
