// The settings of every feature by name. Each has a local default, packaged with the game.
#pragma once

#include "engine/base/event.h"
#include "library/core/serialize/data_repository.h"

namespace app::server_configs {

NAMED_ENUM(TypeConfig, std::int32_t, Local, Base, Static, Dynamic)

class IServerConfigsManager {
public:
    virtual ~IServerConfigsManager() = default;

    virtual bool HasConfig(std::string_view config_id, TypeConfig type = TypeConfig::Base) const = 0;
    // Empty when there is no such config.
    virtual core::serialize::DataRepository GetConfigData(std::string_view config_id, TypeConfig type) const = 0;

    // A model read from nothing when there is no such config.
    template <core::serialize::RepositoryModel T>
    T GetConfig(std::string_view config_id, TypeConfig type = TypeConfig::Base) const {
        T model;
        model.DeSerialize(GetConfigData(config_id, type));
        return model;
    }
};

// The defaults that are packaged with the game.
class ILocalConfigsProvider {
public:
    virtual ~ILocalConfigsProvider() = default;

    virtual std::vector<std::string> ConfigNames() const = 0;
    // Empty, with a log line, when there is no such config.
    virtual core::serialize::DataRepository GetLocalConfig(std::string_view config_id) const = 0;
};

} // namespace app::server_configs
