/*
 * Reads the game's packaged JSON configs from one resource folder and offers them as names, raw
 * texts, parsed values or dictionaries. The bulk methods build on each other: texts are read
 * first, then parsed, then filtered down to dictionaries. GetLocalConfig goes straight to one
 * asset instead. Nothing is cached, so each call reads the resources again.
 */
#include "game/app/server_configs/local_configs_provider.h"

#include "engine/base/errors.h"
#include "game/game_foundation/logger/project_logger.h"
#include "library/core/serialize/json.h"

namespace app::server_configs {

using engine::assets::TextAsset;

static const std::string folder = "ExternalConfigs";

static engine::Value Parsed(const std::string& text) { return engine::ReadJson(text, core::serialize::general_codec); }

std::vector<std::string> LocalConfigsProvider::ConfigNames() const {
    std::vector<std::string> names;
    for (const auto& config : assets_.ResourcesIn<TextAsset>(folder)) names.push_back(config->name);
    return names;
}

auto LocalConfigsProvider::LocalConfigsAsStrings() const -> Configs<std::string> {
    Configs<std::string> texts;
    for (const auto& config : assets_.ResourcesIn<TextAsset>(folder)) texts.emplace_back(config->name, config->text);
    return texts;
}

auto LocalConfigsProvider::LocalConfigsObjects() const -> Configs<engine::Value> {
    Configs<engine::Value> objects;
    for (const auto& [name, text] : LocalConfigsAsStrings()) objects.emplace_back(name, Parsed(text));
    return objects;
}

auto LocalConfigsProvider::LocalConfigsAsDictionaries() const -> Configs<std::shared_ptr<engine::Dictionary>> {
    Configs<std::shared_ptr<engine::Dictionary>> dictionaries;
    // A config whose top level is a list or a plain value is left out here, though ConfigNames
    // still lists it.
    for (const auto& [name, object] : LocalConfigsObjects())
        if (object.IsDictionary()) dictionaries.emplace_back(name, object.SharedEntries());
    return dictionaries;
}

core::serialize::DataRepository LocalConfigsProvider::GetLocalConfig(std::string_view config_id) const {
    if (const auto config = assets_.Resource<TextAsset>(folder + "/" + std::string(config_id)))
        return core::serialize::DataRepository(Parsed(config->text).SharedEntries());
    // The error is logged and not thrown, so a caller with an unknown id goes on with an empty
    // repository.
    game_foundation::logger::ProjectLogger::LogException(std::make_exception_ptr(engine::KeyError(
        "Config(" + std::string(config_id) + ") not exist by path(" + folder + "\\" + std::string(config_id) + ")")));
    return {};
}

} // namespace app::server_configs
