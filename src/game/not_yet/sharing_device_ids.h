// In place of the library module that finds the ids which the maker's applications share on a device. Without any no
// sign-in is sent, so the device's own stands for them.
#pragma once

#include "library/core/modules/module_controller.h"

namespace not_yet {

struct NoSharedIds {};

class SharingDeviceIds final : public core::modules::ModuleController<NoSharedIds> {
public:
    explicit SharingDeviceIds(core::modules::DynamicParametersObserver& shared) : shared_(shared) {}

    std::string Id() const override { return "SharingDeviceId"; }
    std::vector<core::modules::ParameterInfo> GetDependenciesParameters() const override { return {own_id}; }
    std::vector<core::modules::ParameterKey> GetAvailableParameters() const override { return {shared_ids}; }

private:
    static constexpr auto own_id = core::modules::keys::static_device_id;
    static constexpr auto shared_ids = core::modules::keys::sharing_device_ids;

    engine::Task<std::shared_ptr<NoSharedIds>> StartProcessCreateModule() override {
        shared_.SetParameter(shared_ids, {shared_.GetParameter(own_id)});
        return std::make_shared<NoSharedIds>();
    }

    core::modules::DynamicParametersObserver& shared_;
};

} // namespace not_yet
