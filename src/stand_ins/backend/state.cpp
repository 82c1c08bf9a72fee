/*
 * Holds the tables in memory, read from the file once at construction, and writes them back
 * together.
 */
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
    // Marked before the caller touches the table, so it counts as unsaved even if nothing in it
    // changes.
    unsaved_.emplace(table);
    return DictionaryIn(tables_, table);
}

void State::SaveChanges() {
    if (unsaved_.empty()) return;
    // After a failed write the names stay, which makes the next call write again.
    if (file_.empty() || WriteJsonFile(file_, tables_)) unsaved_.clear();
}

} // namespace stand_ins::backend
