// The settings of every feature by name. Each has a local default, packaged with the game, which the server may
// replace.
#pragma once

#include "engine/base/event.h"
#include "engine/waiting/task.h"
#include "library/core/serialize/data_repository.h"
#include "library/remote_configs/parameters.h"

namespace remote_configs {
class ConfigController;
}

namespace app::server_configs {

using remote_configs::TypeConfig;
NAMED_ENUM(ServerConfigsStates, std::int32_t, NotReady, InProgress, Ready)

// The configs are there from the fifth entry of the start on. Once the A/B tests have begun, a name may stand for
// another config.
class IServerConfigsManager {
public:
    virtual ~IServerConfigsManager() = default;

    virtual ServerConfigsStates State() const { return ServerConfigsStates::Ready; }
    // Raised when the local defaults are in place.
    engine::Event<> Ready;

    virtual bool HasConfig(std::string_view config_id, TypeConfig type = TypeConfig::Base) const = 0;
    // Empty when there is no such config. It is the config's own data: leave it as it is. The type is ignored here and
    // by `GetConfig`: both always read the family `TypeConfig::Base`.
    virtual core::serialize::DataRepository GetConfigData(std::string_view config_id, TypeConfig type) const = 0;
    // A model read from nothing when there is no such config, and from the local default when the server's copy does
    // not fit it.
    template <core::serialize::RepositoryModel T>
    T GetConfig(std::string_view config_id, TypeConfig type = TypeConfig::Base) const {
        return ReadModel<T>(config_id, GetConfigData(config_id, type));
    }

    // --- for a config that the start has not asked the server for ---
    // None when the server has not delivered it.
    virtual engine::Task<std::optional<core::serialize::DataRepository>> LoadConfigData(std::string config_id,
                                                                                        TypeConfig type) {
        return GetConfigData(config_id, type);
    }
    // A newly made model when the server has not delivered it.
    template <core::serialize::RepositoryModel T>
    engine::Task<T> GetConfigAsync(std::string config_id, TypeConfig type = TypeConfig::Base) {
        const auto data = co_await LoadConfigData(config_id, type);
        co_return data ? ReadModel<T>(config_id, *data) : T();
    }

    // Null for `TypeConfig::Local`, which has no controllers.
    virtual std::shared_ptr<remote_configs::ConfigController> GetConfigProvider(std::string_view config_id,
                                                                                TypeConfig type) const {
        return nullptr;
    }

private:
    template <class T>
    T ReadModel(std::string_view config_id, const core::serialize::DataRepository& data) const {
        T model;
        try {
            model.DeSerialize(data);
        } catch (...) {
            model = T();
            model.DeSerialize(InPlaceOfUnreadable(config_id, std::current_exception()));
        }
        return model;
    }
    virtual core::serialize::DataRepository InPlaceOfUnreadable(std::string_view config_id,
                                                                std::exception_ptr error) const {
        std::rethrow_exception(error);
    }
};

// The defaults that are packaged with the game.
class ILocalConfigsProvider {
public:
    virtual ~ILocalConfigsProvider() = default;

    virtual std::vector<std::string> ConfigNames() const = 0;
    // Empty, with a log line, when there is no such config.
    virtual core::serialize::DataRepository GetLocalConfig(std::string_view config_id) const = 0;

    // --- all of them by name, read anew at every call ---
    template <class Form>
    using Configs = std::vector<std::pair<std::string, Form>>;
    // As JSON.
    virtual Configs<std::string> LocalConfigsAsStrings() const = 0;
    virtual Configs<engine::Value> LocalConfigsObjects() const = 0;
    // Without those that are no dictionary.
    virtual Configs<std::shared_ptr<engine::Dictionary>> LocalConfigsAsDictionaries() const = 0;
};

} // namespace app::server_configs
