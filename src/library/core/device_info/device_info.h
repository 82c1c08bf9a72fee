// One text that stands for this device. It is kept from the first run on, whatever the device calls itself later.
#pragma once

#include "library/core/modules/module_controller.h"

namespace core::device_info {

NAMED_ENUM(DeviceIdSource, std::int32_t, NotSet, Native, UniqueIdentifier, Custom, Guid, Dynamic)

class IDeviceInfo {
public:
    virtual ~IDeviceInfo() = default;
    virtual DeviceIdSource GetSource() const = 0;
    virtual std::string GetDeviceId() const = 0;
};

class DeviceInfoBuilder final : public modules::ModuleBuilder<DeviceInfoBuilder, IDeviceInfo> {
    modules::ModuleInfo GetModuleInfo() const override { return {"DeviceInfo", "1.2.3"}; }
    std::shared_ptr<IDeviceInfo> CreateModule(const modules::BuilderInfo& parts) override;
};

class DeviceInfoController final : public modules::ModuleControllerExtension<IDeviceInfo, DeviceInfoBuilder> {
public:
    explicit DeviceInfoController(modules::DynamicParametersObserver& observer)
        : ModuleControllerExtension(observer, "DeviceInfo") {}
    std::vector<modules::ParameterKey> GetAvailableParameters() const override;

private:
    void OnPostInitModule(IDeviceInfo& module) override;
};

} // namespace core::device_info
