// The configs of one family, by name.
#pragma once

#include "library/remote_configs/configs/config_controller.h"

namespace remote_configs {

// A load never fails: a config that did not come shows its local copy, or is not ready.
class ConfigsManager {
public:
    using Provider = std::shared_ptr<IConfigProvider>;

    // `family` loads the configs from the server and from the cache; it is null for the local family.
    ConfigsManager(std::shared_ptr<RemoteFamily> family, engine::assets::Assets* assets);

    TypeConfig Type() const;
    // The controller is made when its name is first asked for. For an empty name this, `GetConfig` and `LoadConfig`
    // return null, and an exception is logged.
    std::shared_ptr<ConfigController> GetConfigController(const std::string& name);
    Provider GetConfig(const std::string& name);
    engine::Task<Provider> LoadConfig(const std::string& name);
    // Returns each config once, whether it became ready or not.
    engine::Task<std::vector<Provider>> LoadConfigs(std::vector<std::string> names);

    // --- configs that are described by a record, with which their controller is initialised first ---
    std::shared_ptr<ConfigController> GetConfigController(const ConfigsInfo& info);
    Provider GetConfig(const ConfigsInfo& info);
    engine::Task<Provider> LoadConfig(const ConfigsInfo& info);

    // Raised after each answer of the server to a request of this family.
    engine::Event<const LoadStatusArgs&> LoadStatus;

private:
    const std::shared_ptr<RemoteFamily> family_;
    engine::assets::Assets* const assets_;
    std::map<std::string, std::shared_ptr<ConfigController>> controllers_;
    engine::Subscription statuses_;
};

} // namespace remote_configs
