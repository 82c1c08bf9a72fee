// One text that stands for this device, kept from the first run on. The module has a copy of its own, in case that
// `engine::device::UniqueId` loses it.
#pragma once

#include "library/core/modules/module_controller.h"

namespace core::device_info {

NAMED_ENUM(DeviceIdSource, std::int32_t, NotSet, Native, UniqueIdentifier, Custom, Guid, Dynamic)

struct DeviceInfo {
    DeviceIdSource device_id_source = DeviceIdSource::NotSet;
    std::string device_id;
};

// The device id is all that a sign-in without an account needs, so whoever knows it can be the player. Other companies,
// reports and the help desk are told this digest instead: the SHA-256 of `public_id_salt` and the id, as upper-case
// hexadecimal text, which the server can compute, too. Empty for an empty id.
inline constexpr std::string_view public_id_salt = "Number Grove, public id of the device ";
std::string PublicDeviceId(std::string_view device_id);

// As a data source it has succeeded as soon as there is an id.
class IDeviceInfo : public virtual tasks::IDataSource<DeviceInfo> {
public:
    virtual DeviceIdSource GetSource() const = 0;
    virtual std::string GetDeviceId() const = 0;
    // Sends the log lines to this logger from now on, with those that were kept until then.
    virtual void SetLogger(std::shared_ptr<logging::ILogging> logger) = 0;
};

struct Config : modules::BaseConfig {
    Config() { logger_filter_state = logging::FilterState::Critical; }
    static void Describe(auto& type) { type.template Base<BaseConfig>(); }
};

class DeviceInfoBuilder final : public modules::ModuleBuilder<DeviceInfoBuilder, IDeviceInfo, Config> {
public:
    // Takes the id from a function, which may change it while the program runs, instead of the stored id.
    DeviceInfoBuilder& SetDynamicDeviceId_ONLY_TEST(std::function<std::string()> value) {
        return Set(device_id_dynamic_, std::move(value));
    }

private:
    modules::ModuleInfo GetModuleInfo() const override { return {"DeviceInfo", "1.2.3"}; }
    std::shared_ptr<logging::ILogging> CreateLogger(const std::string& tag) const override;
    std::shared_ptr<IDeviceInfo> CreateModule(const modules::BuilderInfo& parts) override;

    std::function<std::string()> device_id_dynamic_;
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
