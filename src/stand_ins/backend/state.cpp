#include "stand_ins/backend/state.h"

#include "stand_ins/common/own_files.h"

namespace stand_ins::backend {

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

bool State::SaveChanges() {
    if (is_changed_ && !file_.empty()) is_changed_ = !WriteJsonFile(file_, tables_);
    return !is_changed_ || file_.empty();
}

} // namespace stand_ins::backend
