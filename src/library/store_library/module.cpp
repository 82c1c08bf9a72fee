#include "library/store_library/module.h"

#include "library/remote_configs/general_configs.h"
#include "library/server/client/manager.h"

namespace store_library {

bool StoreServicesBuilder::Validation() const {
    if (!parameters_.product_provider) throw engine::ArgumentError("Product provider is null");
    if (!parameters_.server_manager) throw engine::ArgumentError("RLV manager is null");
    if (!parameters_.purchasing || !parameters_.preferences)
        throw engine::ArgumentError("The platform's store or the preferences are null");
    return true;
}

std::shared_ptr<IStoreService> StoreServicesBuilder::CreateModule(const core::modules::BuilderInfo& parts) {
    ModuleParameters parameters = parameters_;
    parameters.config = config_;
    parameters.logger = parts.logger;
    parameters.data_crypt = data_crypt_;
    server::IRlvManager& client = *parameters.server_manager;
    if (!parameters.server_info_extractor)
        parameters.server_info_extractor = std::make_shared<DefaultServerInfoExtractor>(client, parts.logger);
    if (!parameters.consume_request_launcher)
        parameters.consume_request_launcher = GetServerConsumeRequestExecutor(client, parts.logger);
    return std::make_shared<StoreService>(std::move(parameters));
}

std::vector<core::modules::ParameterInfo> StoreServicesController::GetDependenciesParameters() const {
    return {typeid(server::IRlvManager), typeid(remote_configs::IGeneralConfigs)};
}

void StoreServicesController::OnInitModule(StoreServicesBuilder& builder) {
    builder.SetServerManager(Observer().GetParameter<server::IRlvManager>());
}

} // namespace store_library
