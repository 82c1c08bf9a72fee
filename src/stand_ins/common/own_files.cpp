#include "stand_ins/common/own_files.h"

#include "engine/base/errors.h"
#include "engine/base/log.h"
#include "engine/data/json.h"
#include "engine/files/lasting.h"

namespace stand_ins {

std::filesystem::path FolderOf(std::string_view stand_in) {
    return engine::files::DataFolder() / "StandIns" / stand_in;
}

engine::Dictionary ReadDictionaryFile(const std::filesystem::path& file) {
    const auto json = file.empty() ? std::nullopt : engine::files::ReadLastingFile(file);
    if (!json) return {};
    engine::Value value = engine::TryReadJson(*json).value_or(engine::Value());
    if (value.IsDictionary()) return std::move(value.Entries());
    engine::LogWarning("stand_ins.OwnFiles", file.string() + " holds no JSON object and counts as empty");
    return {};
}

bool WriteJsonFile(const std::filesystem::path& file, const engine::Value& value) {
    // The error needs no look of its own: without the folder the write below fails and returns
    // false.
    std::error_code ignored;
    std::filesystem::create_directories(file.parent_path(), ignored);
    return engine::files::WriteLastingFile(file, engine::WriteJson(value)) == engine::files::Result::Done;
}

bool ReadRecordFile(const std::filesystem::path& file, const engine::Type& type, void* record) {
    const engine::Dictionary data = ReadDictionaryFile(file);
    // An unknown key, such as a misspelt one, brings a warning, but the known fields are still
    // read.
    for (const auto& [key, value] : data)
        if (!type.FindField(key))
            engine::LogWarning("stand_ins.OwnFiles", file.string() + " has the unknown key \"" + key + '"');
    try {
        type.Read(data, record);
        return true;
    } catch (const engine::FormatError& error) {
        // The record may be half filled by now. The template in the header then returns a fresh
        // one instead.
        engine::LogWarning("stand_ins.OwnFiles", file.string() + " counts as empty: " + error.what());
        return false;
    }
}

} // namespace stand_ins
