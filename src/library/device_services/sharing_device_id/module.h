/*
 * Connects the shared-ids module with the module framework. The builder gathers a function for the
 * application's own id and the plug-in of a platform, and makes from them an ISharingDeviceId that
 * has a Provider as its source. The controller declares which parameters it needs and which it
 * offers, handles the builder while the module is initialised, and gets the finished module
 * afterwards.
 */
#pragma once

#include "library/core/device_info/device_info.h"
#include "library/core/modules/module_controller.h"
#include "library/device_services/sharing_device_id/sharing_device_id.h"

namespace device_services::sharing_device_id {

struct Config : core::modules::BaseConfig {
    std::string ios_app_group_id = "group.com.korvu.shared";

    static void Describe(auto& type) {
        type.template Base<BaseConfig>();
        type.Field("ios_app_group_id", &Config::ios_app_group_id);
    }
};

class SharingDeviceIdBuilder final
    : public core::modules::ModuleBuilder<SharingDeviceIdBuilder, ISharingDeviceId, Config> {
public:
    static constexpr const char* module_tag = "SharingDeviceId";

    // Takes a function and not the id itself, because the id may not exist yet: `DefaultProvider`
    // calls it again until the text is not empty.
    SharingDeviceIdBuilder& SetDefaultDeviceIdProvider(OwnId own_id) { return Set(own_id_, std::move(own_id)); }
    // Changes nothing: the application's own id comes from `SetDefaultDeviceIdProvider` alone.
    SharingDeviceIdBuilder& SetDeviceInfo(const core::device_info::IDeviceInfo&) { return *this; }
    // Takes the plug-in of the platform. Without a plug-in, only the application's own id is shared.
    SharingDeviceIdBuilder& SetPlugin(engine::outside::IAndroidDeviceIdPlugin& plugin) {
        // Only the address is kept, so the plug-in must outlive the builder.
        return Set(android_, &plugin);
    }
    SharingDeviceIdBuilder& SetPlugin(engine::outside::IIosDeviceIdPlugin& plugin) { return Set(ios_, &plugin); }

private:
    core::modules::ModuleInfo GetModuleInfo() const override { return {module_tag, "2.2.1"}; }
    bool Validation() const override;
    std::shared_ptr<ISharingDeviceId> CreateModule(const core::modules::BuilderInfo& parts) override;
    std::shared_ptr<Provider> CreateProvider(const Logger& logger) const;

    OwnId own_id_;
    // Null until `SetPlugin` is called for that platform; the type of the argument picks the
    // overload.
    engine::outside::IAndroidDeviceIdPlugin* android_ = nullptr;
    engine::outside::IIosDeviceIdPlugin* ios_ = nullptr;
};

// The backend client sends no sign-in before this controller has published the ids.
class SharingDeviceIdController final
    : public core::modules::ModuleControllerExtension<ISharingDeviceId, SharingDeviceIdBuilder> {
public:
    explicit SharingDeviceIdController(core::modules::DynamicParametersObserver& observer)
        : ModuleControllerExtension(observer, Builder::module_tag) {}

    std::vector<core::modules::ParameterInfo> GetDependenciesParameters() const override;
    std::vector<core::modules::ParameterKey> GetAvailableParameters() const override;
    SharedIds GetSharingIds() const;

private:
    void OnInitModule(SharingDeviceIdBuilder& builder) override;
    void OnPostInitModule(ISharingDeviceId& module) override;
    void Publish();

    engine::Subscriptions subscriptions_;
};

} // namespace device_services::sharing_device_id
