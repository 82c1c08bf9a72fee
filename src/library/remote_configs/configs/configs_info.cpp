/*
 * Makes the record of a config that prefers its local copy, and turns a record's load type and
 * path into the provider of that copy.
 */
#include "library/remote_configs/configs/configs_info.h"

#include <fmt/format.h>

#include "engine/files/files.h"

namespace remote_configs {

// `type` keeps its default, `TypeConfig::Local`, for which the shortcuts of `GeneralConfigs`
// return null. Such a record has to go to `LocalConfigs()` instead.
ConfigsInfo ConfigsInfo::Local(std::string name, std::string path, TypeLocalLoad local_load) {
    return {.config_name = std::move(name),
            .local_config_path = std::move(path),
            .local_load = local_load,
            .type_priority_load = TypePriorityLoad::Local};
}

ConfigDataProvider::Pointer ConfigsInfo::CreateDataProvider(engine::assets::Assets* assets) const {
    switch (local_load) {
        case TypeLocalLoad::None:
            return nullptr;
        case TypeLocalLoad::FileFullPath:
            return ConfigDataProvider::FromJsonFile(local_config_path);
        case TypeLocalLoad::FileFromPersistent:
            // The path has to be relative: joining an absolute path with `/` would drop the data
            // folder in front of it.
            return ConfigDataProvider::FromJsonFile(engine::files::DataFolder() / local_config_path);
        case TypeLocalLoad::Resource:
            return assets ? ConfigDataProvider::FromJsonResources(*assets, local_config_path) : nullptr;
        case TypeLocalLoad::PackagedFile:
            return assets ? ConfigDataProvider::FromJsonFile(assets->PackagedFiles() / local_config_path) : nullptr;
        case TypeLocalLoad::Custom:
            return custom_data_provider ? custom_data_provider() : nullptr;
    }
    // All six named values return above, so only a number outside the enum gets here.
    throw engine::ArgumentError("TypeLocalLoad." + engine::ToText(local_load));
}

std::string ConfigsInfo::ToString() const {
    return fmt::format("[ConfigsInfo] ConfigName({}) TypeConfig({}) LocalConfigPath({}) TypeLocalLoad({})", config_name,
                       engine::ToText(type), local_config_path, engine::ToText(local_load));
}

} // namespace remote_configs
