// How a config is to be loaded.
#pragma once

#include "library/remote_configs/configs/config_data.h"
#include "library/remote_configs/parameters.h"

namespace remote_configs {

// Where the local copy of a config comes from, and what its path is relative to.
NAMED_ENUM(TypeLocalLoad, std::int32_t, None, FileFullPath, FileFromPersistent, Resource, PackagedFile, Custom)
NAMED_ENUM(TypePriorityLoad, std::int32_t, Remote, Local)

struct ConfigsInfo {
    std::string config_name;
    TypeConfig type = TypeConfig::Local;
    std::string local_config_path;
    TypeLocalLoad local_load = TypeLocalLoad::None;
    // Whether the server is asked for the config at once.
    bool remote_load_async = true;
    TypePriorityLoad type_priority_load = TypePriorityLoad::Remote;
    std::function<ConfigDataProvider::Pointer()> custom_data_provider;

    // A config that shows its local copy whatever the server has.
    static ConfigsInfo Local(std::string name, std::string path, TypeLocalLoad local_load);

    // The local copy of the config; null when the record names none, or names a packaged one and `assets` is null.
    ConfigDataProvider::Pointer CreateDataProvider(engine::assets::Assets* assets) const;
    std::string ToString() const;
};

} // namespace remote_configs
