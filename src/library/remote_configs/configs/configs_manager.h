// The configs of one family, by name.
#pragma once

#include "library/remote_configs/configs/config_controller.h"

namespace remote_configs {

// A load never fails: a config that did not come shows its local copy, or is not ready.
class ConfigsManager {
public:
    using Provider = std::shared_ptr<IConfigProvider>;

    // The local family has no remote one behind it.
    ConfigsManager(std::shared_ptr<RemoteFamily> family, engine::assets::Assets* assets);

    TypeConfig Type() const;
    // Made when it is first asked for. Null, with a log line, for an empty name; the others answer null then, too.
    std::shared_ptr<ConfigController> GetConfigController(const std::string& name);
    Provider GetConfig(const std::string& name);
    engine::Task<Provider> LoadConfig(const std::string& name);
    // Each config once, whether it became ready or not.
    engine::Task<std::vector<Provider>> LoadConfigs(std::vector<std::string> names);

    // --- the same after `Init` with the record ---
    std::shared_ptr<ConfigController> GetConfigController(const ConfigsInfo& info);
    Provider GetConfig(const ConfigsInfo& info);
    engine::Task<Provider> LoadConfig(const ConfigsInfo& info);

    // After each answer of the server.
    engine::Event<const LoadStatusArgs&> LoadStatus;

private:
    const std::shared_ptr<RemoteFamily> family_;
    engine::assets::Assets* const assets_;
    std::map<std::string, std::shared_ptr<ConfigController>> controllers_;
    engine::Subscription statuses_;
};

} // namespace remote_configs
