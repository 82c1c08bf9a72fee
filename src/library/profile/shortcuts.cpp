#include "library/profile/shortcuts.h"

#include "library/profile/operations/profile_utils.h"

namespace profile {

void AddOperation(IDataProfile& profile, ProfileOperation operation) {
    profile.AddOperations(Operations{std::move(operation)});
}

void Refresh(IDataProfile& profile, const std::vector<std::string>& keys) {
    Operations operations;
    for (const std::string& key : keys)
        if (!key.empty()) operations.push_back(ProfileOperation::CreateGetOperation(key));
    profile.AddOperations(operations);
}

void AddDiffData(IDataProfile& profile, const Dictionary& diff) {
    profile.AddOperations(utils::ToProfileOperations(diff));
}

OperationsBuilder& OperationsBuilder::Add(ProfileOperation operation) {
    operations_.push_back(std::move(operation));
    return *this;
}
OperationsBuilder& OperationsBuilder::AddSet(std::string key, Value value) {
    return Add(ProfileOperation::CreateSetOperation(std::move(key), std::move(value)));
}
OperationsBuilder& OperationsBuilder::AddToArray(std::string key, Value value) {
    return Add(ProfileOperation::CreatePushOperation(std::move(key), std::move(value)));
}
OperationsBuilder& OperationsBuilder::AddRemoveFromArray(std::string key, Value value) {
    return Add(ProfileOperation::CreateRemoveOperation(std::move(key), std::move(value)));
}
OperationsBuilder& OperationsBuilder::AddUnset(std::string key) {
    return Add(ProfileOperation::CreateUnsetOperation(std::move(key)));
}
OperationsBuilder& OperationsBuilder::AddReset(std::string key) {
    return Add(ProfileOperation::CreateResetOperation(std::move(key)));
}

OperationsBuilder& OperationsBuilder::OnBuild(Handler handler) {
    handlers_.push_back(std::move(handler));
    return *this;
}

Operations OperationsBuilder::Build() {
    const Operations operations = std::exchange(operations_, {});
    for (const Handler& handler : std::exchange(handlers_, {})) handler(operations);
    return operations;
}

OperationsBuilder CreateOperationsBuilder(IDataProfile& profile) {
    return OperationsBuilder().OnBuild([&profile](const Operations& operations) { profile.AddOperations(operations); });
}

} // namespace profile
