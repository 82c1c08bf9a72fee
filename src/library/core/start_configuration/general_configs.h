// What the start configuration asks of the remote configs, a library that rests on this one.
#pragma once

#include "engine/waiting/task.h"

namespace core::start_configuration {

class IRemoteConfig {
public:
    virtual ~IRemoteConfig() = default;

    // Puts what the server sends over the packaged text at this path, if there is one, and begins to ask the server.
    virtual void Init(const std::string& local_config_path) = 0;
    // Whether the server's last answer is kept on the device.
    virtual bool IsExistRemoteCache() const = 0;
    // Ends when the server has answered or there is no more hope of it.
    virtual engine::Task<> UpdateConfigFromRemote() = 0;
    // The JSON text as it is now. None while there is neither a packaged one nor one from the server.
    virtual std::optional<std::string> GetConfig() const = 0;
};

// The controller of the remote configs, which stands among the shared parameters under "GeneralConfigs".
class IGeneralConfigsController {
public:
    virtual ~IGeneralConfigsController() = default;
    // A config that does not depend on the player. Throws while the id of the device is missing.
    virtual std::shared_ptr<IRemoteConfig> GetBaseConfig(const std::string& server_url, const std::string& name) = 0;
};

} // namespace core::start_configuration
