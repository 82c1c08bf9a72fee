// Remote configs: settings, found by name, that a server may change without a new version of the game. Each config can
// have a packaged copy, and the last copy that the server sent is kept on the device.
//
//     ConfigsManager& configs = general_configs.BaseConfigs();
//     configs.GetConfigController("prices")->SetLocalData(ConfigDataProvider::FromObject(packaged));
//     co_await configs.LoadConfigs({"prices"});
//     const int price = configs.GetConfig("prices")->Data().Get<int>("hint");
#pragma once

#include "library/remote_configs/configs/configs_manager.h"

namespace core::io {
class IDataStorage;
}

namespace remote_configs {

class ArchivedConfigsProvider;
class IConfigServer;

class GeneralConfigs {
public:
    GeneralConfigs(std::shared_ptr<GeneralConfigParameters> parameters, std::shared_ptr<core::io::IDataStorage> storage,
                   std::shared_ptr<IConfigServer> server, engine::assets::Assets* assets);
    ~GeneralConfigs();

    ConfigsManager& BaseConfigs() { return base_; }
    ConfigsManager& StaticConfigs() { return static_; }
    ConfigsManager& DynamicConfigs() { return dynamic_; }
    ConfigsManager& LocalConfigs() { return local_; }
    // Null for `TypeConfig::Local`.
    ConfigsManager* GetConfigsManager(TypeConfig type);
    std::shared_ptr<ConfigController> GetLocalConfigControl(const std::string& name) {
        return local_.GetConfigController(name);
    }
    ArchivedConfigsProvider& ArchivedConfigs() { return *archived_; }

    // --- shortcuts to the manager of a family; they return null for `TypeConfig::Local` ---
    ConfigsManager::Provider GetConfig(TypeConfig type, const std::string& name);
    std::shared_ptr<ConfigController> CreateConfigController(const ConfigsInfo& info);
    ConfigsManager::Provider GetConfig(const ConfigsInfo& info);
    engine::Task<ConfigsManager::Provider> LoadConfig(const ConfigsInfo& info);

    GeneralConfigParameters& Parameters() { return *parameters_; }
    // Raised after each answer to a request for configs, whatever their family.
    engine::Event<const LoadStatusArgs&> LoadStatus;

private:
    const std::shared_ptr<GeneralConfigParameters> parameters_;
    ConfigsManager static_, dynamic_, base_, local_;
    const std::unique_ptr<ArchivedConfigsProvider> archived_;
    engine::Subscriptions subscriptions_;
};
using IGeneralConfigs = GeneralConfigs;

// True, and an exception in the log, when `configs` is null or the record lacks the config's name.
bool IsError(const IGeneralConfigs* configs, const ConfigsInfo& info, const std::string& method_name);

} // namespace remote_configs
