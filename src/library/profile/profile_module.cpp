#include "library/profile/profile_module.h"

#include "library/core/io/hash_utils.h"
#include "library/profile/requests/client_requests.h"
#include "library/profile/synchronisation/rlv_profile.h"
#include "library/server/client/manager.h"

namespace profile {

bool ProfileBuilder::Validation() const {
    if (!manager_) throw engine::NullError("IRlvManager can't be null, use SetRlvManager");
    if (!resolver_)
        throw engine::NullError("IResolveCollisionProfileDataControl can't be null, use SetProfileCollisionResolver");
    return true;
}

std::shared_ptr<IDataProfile> ProfileBuilder::CreateModule(const core::modules::BuilderInfo& parts) {
    // Each server has a folder of its own, so that what was played on a test server stays apart.
    const std::string server = core::io::HashUtils::GenerateGuid(manager_->Parameters().GetServerUrl());
    const auto storage = CreateDataStorage(core::runtime::CombineForDirectoryPath(module_tag, server));
    return std::make_shared<RlvProfile>(ModuleParameters{
        .server = std::make_shared<ClientProfileServer>(manager_),
        .files = std::make_shared<ProfileFolder>(*storage, core::io::CryptControl(data_crypt_), parts.logger),
        .resolver = resolver_,
        .logger = parts.logger,
        .migration_uid = migration_uid_,
        .reset_migration_key = reset_migration_key_,
        .config = config_});
}

std::vector<core::modules::ParameterInfo> DataProfileController::GetDependenciesParameters() const {
    return {typeid(server::IRlvManager)};
}

void DataProfileController::OnInitModule(ProfileBuilder& builder) {
    builder.SetRlvManager(Observer().GetParameter<server::IRlvManager>());
}

} // namespace profile
