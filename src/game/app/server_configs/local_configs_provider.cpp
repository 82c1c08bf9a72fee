#include "game/app/server_configs/local_configs_provider.h"

#include "engine/base/errors.h"
#include "game/app/api/logger.h"
#include "library/core/serialize/json.h"

namespace app::server_configs {

using engine::assets::TextAsset;

static const std::string folder = "ExternalConfigs";

std::vector<std::string> LocalConfigsProvider::ConfigNames() const {
    std::vector<std::string> names;
    for (const auto& config : assets_.ResourcesIn<TextAsset>(folder)) names.push_back(config->name);
    return names;
}

std::vector<std::pair<std::string, std::string>> LocalConfigsProvider::LocalConfigsAsStrings() const {
    std::vector<std::pair<std::string, std::string>> texts;
    for (const auto& config : assets_.ResourcesIn<TextAsset>(folder)) texts.emplace_back(config->name, config->text);
    return texts;
}

core::serialize::DataRepository LocalConfigsProvider::GetLocalConfig(std::string_view config_id) const {
    if (const auto config = assets_.Resource<TextAsset>(folder + "/" + std::string(config_id)))
        return core::serialize::DataRepository(
            engine::ReadJson(config->text, core::serialize::general_codec).SharedEntries());
    logger::ProjectLogger::LogException(std::make_exception_ptr(engine::KeyError(
        "Config(" + std::string(config_id) + ") not exist by path(" + folder + "\\" + std::string(config_id) + ")")));
    return {};
}

} // namespace app::server_configs
