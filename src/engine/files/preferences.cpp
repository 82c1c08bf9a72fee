#include "engine/files/preferences.h"

#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/data/json.h"
#include "engine/files/lasting.h"

namespace engine::files {

Dictionary& Preferences::Values() {
    if (!values_.IsNull()) return values_.Entries();
    values_ = Dictionary();
    std::error_code ignored;
    if (!std::filesystem::is_directory(file_.parent_path(), ignored)) return values_.Entries();
    const auto text = ReadLastingFile(file_);
    if (!text && !std::filesystem::exists(file_, ignored)) return values_.Entries();
    std::string error = text ? "no dictionary" : "it can't be read";
    const auto read = text ? TryReadJson(*text, &error) : std::nullopt;
    if (read && read->IsDictionary()) {
        values_ = *read;
    } else {
        // The next save must not take the last trace of it away.
        std::filesystem::rename(file_, file_.string() + ".damaged", ignored);
        LogError("files.Preferences", file_.string() + " is damaged, and kept aside: " + error);
    }
    return values_.Entries();
}

std::string Preferences::Text(std::string_view key, std::string_view missing) {
    const Value* value = Values().Find(key);
    return value && value->IsText() ? value->As<std::string>() : std::string(missing);
}
int Preferences::Int(std::string_view key, int missing) {
    const Value* value = Values().Find(key);
    return value && value->IsInteger() ? Saturated<int>(value->ToInt64()) : missing;
}
float Preferences::Float(std::string_view key, float missing) {
    const Value* value = Values().Find(key);
    return value && value->IsNumber() ? float(value->ToDouble()) : missing;
}

void Preferences::Set(std::string_view key, Value value) {
    Value& stored = Values()[key];
    is_changed_ |= !(stored == value);
    stored = std::move(value);
}
void Preferences::Delete(std::string_view key) { is_changed_ |= Values().Remove(key); }

Result Preferences::Save() {
    if (!is_changed_) return Result::Done;
    std::error_code ignored;
    std::filesystem::create_directories(file_.parent_path(), ignored);
    const Result result = WriteLastingFile(file_, WriteJson(values_));
    is_changed_ = is_refused_ = result != Result::Done;
    return result;
}

} // namespace engine::files
