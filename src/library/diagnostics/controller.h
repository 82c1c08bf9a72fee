// Makes the diagnostic center one of the library modules that the game starts and configures.
#pragma once

#include "library/core/modules/module_controller.h"
#include "library/diagnostics/builder.h"

namespace diagnostics {

class DiagnosticCenterController final
    : public core::modules::ModuleControllerExtension<DiagnosticCenterModule, DiagnosticCenterBuilder> {
public:
    explicit DiagnosticCenterController(core::modules::DynamicParametersObserver& observer)
        : ModuleControllerExtension(observer, DiagnosticCenterModule::tag) {}

    // To be called before the module's initialisation. The parameter "is_release" overrules it.
    void SetDebugMode(bool is_debug);
    std::vector<core::modules::ParameterInfo> GetDependenciesParameters() const override;

private:
    bool IsDebugMode() const;
    // The text of the packaged resource "buildnumber"; empty when that is missing.
    std::string BuildNumber() const;
    std::string GetConfigName() const override;
    void OnInitModule(DiagnosticCenterBuilder& builder) override;
    engine::Task<std::shared_ptr<DiagnosticCenterModule>> BuildModule(DiagnosticCenterBuilder& builder) override;
    void OnPostInitModule(DiagnosticCenterModule& module) override;

    std::shared_ptr<core::modules::IConfigControl> external_config_;
};

} // namespace diagnostics
