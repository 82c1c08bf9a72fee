// The backend client as one of the library modules. It publishes the player's ids, and follows those of the device as
// other modules find them out.
#pragma once

#include "library/core/modules/module_controller.h"
#include "library/server/client/module/builder.h"

namespace server {

// The server's address must be among the shared parameters, or in the config, when it begins.
class RlvClientController final : public core::modules::ModuleControllerExtension<IRlvManager, RlvClientBuilder> {
public:
    explicit RlvClientController(core::modules::DynamicParametersObserver& observer)
        : ModuleControllerExtension(observer, RlvClientBuilder::module_tag) {}

    std::vector<core::modules::ParameterInfo> GetDependenciesParameters() const override;
    std::vector<core::modules::ParameterKey> GetAvailableParameters() const override;

private:
    void OnInitModule(RlvClientBuilder& builder) override;
    void OnPostInitModule(IRlvManager& client) override;
    void Publish(const RlvUserInfo& user, const UserInfoChanges& changes);

    engine::Subscriptions subscriptions_;
};

} // namespace server
