// How one config is to be loaded.
#pragma once

#include "library/remote_configs/configs/config_data.h"
#include "library/remote_configs/parameters.h"

namespace remote_configs {

// What the path of the local copy counts from.
NAMED_ENUM(TypeLocalLoad, std::int32_t, None, FileFullPath, FileFromPersistent, Resource, PackagedFile, Custom)
NAMED_ENUM(TypePriorityLoad, std::int32_t, Remote, Local)

struct ConfigsInfo {
    std::string config_name;
    TypeConfig type = TypeConfig::Local;
    std::string local_config_path;
    TypeLocalLoad local_load = TypeLocalLoad::None;
    // Whether the server is asked at once.
    bool remote_load_async = true;
    TypePriorityLoad type_priority_load = TypePriorityLoad::Remote;
    std::function<ConfigDataProvider::Pointer()> custom_data_provider;

    // One that the server has no say in.
    static ConfigsInfo Local(std::string name, std::string path, TypeLocalLoad local_load);

    // The local copy; null when it names none, or a packaged one while there are no assets.
    ConfigDataProvider::Pointer CreateDataProvider(engine::assets::Assets* assets) const;
    std::string ToString() const;
};

} // namespace remote_configs
