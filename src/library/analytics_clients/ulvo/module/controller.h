// The client as one of the library modules. It is built early, and gets the player's ids as others publish them.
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

    // Hands over the three ids; none, and false, while one of them is missing.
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
