// The client as a library module. It is built early in the start, and gets the player's ids when other modules publish
// them.
#pragma once

#include "library/analytics_clients/ulvo/module/appsflyer_id_control.h"
#include "library/analytics_clients/ulvo/module/builder.h"
#include "library/core/modules/module_controller.h"

namespace ulvo {

class UlvoClientController final : public core::modules::ModuleControllerExtension<IUlvoClient, UlvoClientBuilder> {
public:
    explicit UlvoClientController(core::modules::DynamicParametersObserver& observer)
        : ModuleControllerExtension(observer, Consts::ModuleTag) {}

    std::vector<core::modules::ParameterInfo> GetDependenciesParameters() const override;
    std::vector<core::modules::ParameterKey> GetAvailableParameters() const override;

    // Passes the device's, the player's and the attribution's id to the client. While one of them is missing it passes
    // none and returns false.
    bool ActivateModule();

private:
    void OnInitModule(UlvoClientBuilder& builder) override;
    engine::Task<std::shared_ptr<IUlvoClient>> BuildModule(UlvoClientBuilder& builder) override;
    void OnPostInitModule(IUlvoClient& module) override;
    void OnNotify(core::modules::TypeAction action, const std::string& key);

    std::optional<AppsFlyerIdControl> appsflyer_;
    engine::Subscription changes_;
};

} // namespace ulvo
