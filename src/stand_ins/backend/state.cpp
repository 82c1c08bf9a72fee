#include "stand_ins/backend/state.h"

#include "engine/base/log.h"
#include "engine/data/json.h"
#include "engine/files/files.h"

namespace stand_ins::backend {

Dictionary ReadDictionaryFile(const std::filesystem::path& file) {
    const auto json = file.empty() ? std::nullopt : engine::files::ReadFile(file);
    if (!json) return {};
    Value value = engine::TryReadJson(*json).value_or(Value());
    if (value.IsDictionary()) return std::move(value.Entries());
    engine::LogWarning("backend.State", file.string() + " holds no JSON object and counts as empty");
    return {};
}

State::State(std::filesystem::path file) : file_(std::move(file)), tables_(ReadDictionaryFile(file_)) {}

Value State::Find(std::string_view table, std::string_view key) const {
    const Value* const entries = tables_.Find(table);
    const Value* const value = entries && entries->IsDictionary() ? entries->As<Dictionary>().Find(key) : nullptr;
    return value ? *value : Value();
}

Dictionary& State::Change(std::string_view table) {
    is_changed_ = true;
    return DictionaryIn(tables_, table);
}

void State::SaveChanges() {
    if (!is_changed_ || file_.empty()) return;
    std::error_code ignored;
    std::filesystem::create_directories(file_.parent_path(), ignored);
    is_changed_ = engine::files::WriteFile(file_, engine::WriteJson(tables_)) != engine::files::Result::Done;
}

} // namespace stand_ins::backend
