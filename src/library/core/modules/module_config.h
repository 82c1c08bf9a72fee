// How a module is set up by whoever edits content: `SubmodulesConfigs/<module>/<module>Config`, a data asset.
#pragma once

#include <array>

#include "engine/assets/assets.h"
#include "library/core/logging/logging.h"
#include "library/core/serialize/serializable_model_asset.h"

namespace core::modules {

// What the config of every module holds. The configs of modules derive from it.
struct BaseConfig {
    logging::FilterState logger_filter_state = logging::FilterState::Default;
    static void Describe(auto& type) { type.Field("logger_filter_state", &BaseConfig::logger_filter_state); }
};

template <class Config>
using ModuleConfig = serialize::SerializableModelAsset<Config>;

class ModuleConfigFactory {
public:
    // The asset for this store, else the one for all. None, with a log line, when both are missing.
    template <class Config>
    static std::shared_ptr<ModuleConfig<Config>> GetConfig(engine::assets::Assets& resources, const std::string& module,
                                                           const std::string& name) {
        const Paths paths = PathsOf(module, name);
        for (const std::string& path : paths)
            if (const auto config = resources.Resource<ModuleConfig<Config>>(path)) return config;
        LogMissing(paths);
        return nullptr;
    }

private:
    using Paths = std::array<std::string, 2>;
    static Paths PathsOf(const std::string& module, const std::string& name);
    static void LogMissing(const Paths& paths);
};

} // namespace core::modules
