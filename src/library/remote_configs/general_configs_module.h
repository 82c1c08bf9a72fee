// The library module of the remote configs: its builder and its controller.
#pragma once

#include "library/core/modules/module_controller.h"
#include "library/core/start_configuration/general_configs.h"
#include "library/remote_configs/general_configs.h"

namespace server {
class IRlvManager;
}

namespace remote_configs {

class GeneralConfigsBuilder final
    : public core::modules::ModuleBuilder<GeneralConfigsBuilder, IGeneralConfigs, Config> {
public:
    GeneralConfigsBuilder& SetServerManager(std::shared_ptr<server::IRlvManager> client) {
        return Set(client_, std::move(client));
    }
    // The assets in which the packaged copies of configs are found.
    GeneralConfigsBuilder& SetAssets(engine::assets::Assets* assets) { return Set(assets_, assets); }
    GeneralConfigsBuilder& SetTimeout(int seconds) { return Set(config_.request_global_timeout, seconds); }
    GeneralConfigsBuilder& SetClearCacheOnAppVersionChanged(bool is_on) {
        return Set(config_.validation_cache_on_app_version_changed, is_on);
    }

private:
    core::modules::ModuleInfo GetModuleInfo() const override { return {module_tag, "3.2.4"}; }
    bool Validation() const override;
    std::shared_ptr<core::io::DataStorage> CreateDataStorage(const std::string& tag) const override;
    std::shared_ptr<IGeneralConfigs> CreateModule(const core::modules::BuilderInfo& parts) override;

    std::shared_ptr<server::IRlvManager> client_;
    engine::assets::Assets* assets_ = nullptr;
};

class GeneralConfigsController final
    : public core::modules::ModuleControllerExtension<IGeneralConfigs, GeneralConfigsBuilder>,
      public core::start_configuration::IGeneralConfigsController {
public:
    explicit GeneralConfigsController(core::modules::DynamicParametersObserver& observer);

    std::vector<core::modules::ParameterInfo> GetDependenciesParameters() const override;
    std::vector<core::modules::ParameterKey> GetAvailableParameters() const override;

    // A base config of the game's own server. Throws `StateError` while the server's address or the id of the device is
    // not among the shared parameters.
    std::shared_ptr<ConfigController> GetBaseConfig(const std::string& name);
    // A base config of the server at `url`. Before the module is built, and for any server but the game's own, each
    // call makes a new controller that sends its own requests.
    std::shared_ptr<ConfigController> GetBaseConfigController(const std::string& url, const std::string& name);
    std::shared_ptr<core::start_configuration::IRemoteConfig> GetBaseConfig(const std::string& url,
                                                                            const std::string& name) override;

private:
    void OnInitModule(GeneralConfigsBuilder& builder) override;
    void OnPostInitModule(IGeneralConfigs& module) override;
    engine::assets::Assets* Assets() const;
};

} // namespace remote_configs
