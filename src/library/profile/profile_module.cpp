#include "library/profile/profile_module.h"

namespace profile {

bool ProfileBuilder::Validation() const {
    if (!manager_) throw engine::NullError("IRlvManager can't be null, use SetRlvManager");
    if (!resolver_)
        throw engine::NullError("IResolveCollisionProfileDataControl can't be null, use SetProfileCollisionResolver");
    return true;
}

std::shared_ptr<IDataProfile> ProfileBuilder::CreateModule(const core::modules::BuilderInfo&) {
    throw engine::StateError("the profile is not available yet");
}

std::vector<core::modules::ParameterInfo> DataProfileController::GetDependenciesParameters() const { return {}; }

void DataProfileController::OnInitModule(ProfileBuilder&) {}

} // namespace profile
