/*
 * Sets up the module that collects shared device ids and publishes them for other modules. The
 * controller takes the static device id from the parameters and gives it to the builder, which
 * checks its settings, picks a provider for the platform and starts the module. After that, each
 * success or change publishes the ids again.
 */
#include "library/device_services/sharing_device_id/module.h"

namespace device_services::sharing_device_id {

using namespace core::modules;

// Throws instead of returning false. The group id is required whichever provider is chosen later.
bool SharingDeviceIdBuilder::Validation() const {
    if (!own_id_)
        throw engine::ArgumentError("Default device id provider is null. Call SetDefaultDeviceIdProvider before init");
    if (config_.ios_app_group_id.empty()) throw engine::ArgumentError("Config.IosAppGroupId is null or empty.");
    return true;
}

// The iOS plug-in is looked at first, then the Android one; with neither, the provider works from
// the game's own id.
std::shared_ptr<Provider> SharingDeviceIdBuilder::CreateProvider(const Logger& logger) const {
    if (ios_) return std::make_shared<IosSharingDeviceIdProvider>(*ios_, config_.ios_app_group_id, own_id_, logger);
    if (android_) return std::make_shared<AndroidSharingDeviceIdProvider>(*android_, logger);
    return std::make_shared<DefaultProvider>(own_id_, 0.5f, DefaultProvider::FirstLook::AtOnce);
}

std::shared_ptr<ISharingDeviceId> SharingDeviceIdBuilder::CreateModule(const BuilderInfo& parts) {
    const auto module = std::make_shared<ISharingDeviceId>(CreateProvider(parts.logger), parts.storage, parts.logger);
    module->Start();
    return module;
}

std::vector<ParameterInfo> SharingDeviceIdController::GetDependenciesParameters() const {
    // OnInitModule reads this parameter and cannot go on without it.
    return {keys::static_device_id};
}

std::vector<ParameterKey> SharingDeviceIdController::GetAvailableParameters() const {
    return {keys::sharing_device_ids};
}

SharedIds SharingDeviceIdController::GetSharingIds() const {
    const auto module = GetModule();
    return module ? module->GetSharedIds() : std::nullopt;
}

void SharingDeviceIdController::OnInitModule(SharingDeviceIdBuilder& builder) {
    const std::string id = Observer().GetParameter(keys::static_device_id);
    if (id.empty()) throw engine::StateError("static_device_id return is empty");
    // The id is copied into the function, so later changes of the parameter have no effect on it.
    builder.SetDefaultDeviceIdProvider([id] { return id; });
}

void SharingDeviceIdController::OnPostInitModule(ISharingDeviceId& module) {
    subscriptions_ += module.OnEventSuccess.Subscribe(this, &SharingDeviceIdController::Publish);
    subscriptions_ += module.OnChangeData.Subscribe(this, &SharingDeviceIdController::Publish);
    // The module was started before these subscriptions, so ids that are already there are
    // published now.
    Publish();
}

void SharingDeviceIdController::Publish() {
    // Without ids nothing is set, and a value published earlier stays.
    if (const SharedIds ids = GetSharingIds()) Observer().SetParameter(keys::sharing_device_ids, *ids);
}

} // namespace device_services::sharing_device_id
