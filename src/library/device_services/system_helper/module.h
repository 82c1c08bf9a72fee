/*
 * Puts the system tools into the module framework. The builder takes the plug-in and an optional
 * replacement for its installation check, and hands both to ISystemTools; the controller then
 * publishes parameters from the finished module. ApplicationQueriesConfig stands apart: neither
 * the builder nor the controller reads it.
 */
#pragma once

#include "library/core/modules/module_controller.h"
#include "library/device_services/system_helper/system_tools.h"

namespace device_services::system_helper {

struct Config : core::modules::BaseConfig {
    static void Describe(auto& type) { type.template Base<BaseConfig>(); }
};

// A phone tells only of applications that the game's package names. Whoever packages the game takes them from here.
struct ApplicationQueriesConfig {
    bool use_only_current_config = false;
    std::vector<std::string> androind_bundle_ids, ios_schemes;

    static void Describe(auto& type) {
        type.Field("use_only_current_config", &ApplicationQueriesConfig::use_only_current_config);
        type.Field("androind_bundle_ids", &ApplicationQueriesConfig::androind_bundle_ids);
        type.Field("ios_schemes", &ApplicationQueriesConfig::ios_schemes);
    }
};

class SystemHelperBuilder final : public core::modules::ModuleBuilder<SystemHelperBuilder, ISystemTools, Config> {
public:
    static constexpr const char* module_tag = "SystemHelper";

    // Keeps only the address, so the plug-in must outlive the tools made from it.
    SystemHelperBuilder& SetPlugin(engine::outside::ISystemPlugin& plugin) { return Set(plugin_, &plugin); }
    // Asked in place of the plug-in.
    SystemHelperBuilder& SetApplicationInstallationChecker(std::function<bool(const std::string&)> is_installed) {
        return Set(checkers_.is_installed, std::move(is_installed));
    }

private:
    core::modules::ModuleInfo GetModuleInfo() const override { return {module_tag, "1.6.4"}; }
    std::shared_ptr<ISystemTools> CreateModule(const core::modules::BuilderInfo& parts) override;

    engine::outside::ISystemPlugin* plugin_ = nullptr;
    // Only `is_installed` has a setter here; `notification_level` stays empty, so the filter level
    // comes from the plug-in.
    IApplicationTools::Checkers checkers_;
};

class SystemHelperController final
    : public core::modules::ModuleControllerExtension<ISystemTools, SystemHelperBuilder> {
public:
    explicit SystemHelperController(core::modules::DynamicParametersObserver& observer)
        : ModuleControllerExtension(observer, Builder::module_tag) {}
    std::vector<core::modules::ParameterKey> GetAvailableParameters() const override;

private:
    void OnPostInitModule(ISystemTools& tools) override;
};

} // namespace device_services::system_helper
