/*
 * Keeps named values in a vector that is searched from the front, so a lookup slows down as values
 * are added. Put and Update both return normally after a wrong id; the log is the only sign of it.
 */
#include "game/game_foundation/models/params.h"

#include "game/game_foundation/logger/project_logger.h"

namespace game_foundation::models {

// The pointer leads into the vector, and a later Put may move the entries, so it must not be kept.
const Params::CustomObject* Params::Find(std::string_view id) const {
    const auto found = std::ranges::find(values_, id, &std::pair<std::string, CustomObject>::first);
    return found == values_.end() ? nullptr : &found->second;
}

Params& Params::Put(const std::string& id, CustomObject value) {
    if (Contains(id))
        logger::ProjectLogger::LogError("Key " + id + " is already exist.");
    else
        values_.emplace_back(id, std::move(value));
    return *this;
}

void Params::Update(const std::string& id, CustomObject value) {
    for (auto& [present, old] : values_)
        if (present == id) {
            old = std::move(value);
            return;
        }
    logger::ProjectLogger::LogError("Key " + id + " doesn't exist.");
}

std::string Params::ToString() const {
    std::string text;
    for (const auto& [id, value] : values_)
        text += "Key: '" + id + "'; Value: '" + value.GetValue<std::string>() + "'\n";
    return text;
}

} // namespace game_foundation::models
