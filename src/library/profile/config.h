// What the content says about the profile: `SubmodulesConfigs/DataProfile/DataProfileConfig`.
#pragma once

#include "library/core/modules/module_config.h"

namespace profile {

struct Config : core::modules::BaseConfig {
    Config() { logger_filter_state = core::logging::FilterState::Critical; }

    // Whether the start waits until the server has brought over the profile that the player had under an earlier id.
    bool wait_migration_on_start = false;
    // Seconds between two sends; never less than one.
    float time_between_request = 5;

    static void Describe(auto& type) {
        type.template Base<BaseConfig>();
        type.Field("wait_migration_on_start", &Config::wait_migration_on_start);
        type.Field("time_between_request", &Config::time_between_request);
    }
};

using DataProfileModuleConfig = core::modules::ModuleConfig<Config>;

} // namespace profile
