// What the backend remembers: tables of values by name, in one JSON file.
#pragma once

#include "stand_ins/backend/call.h"

namespace stand_ins::backend {

class State {
public:
    // Without a file it is forgotten at the end.
    explicit State(std::filesystem::path file);

    // Null when the table has nothing under the key.
    Value Find(std::string_view table, std::string_view key) const;
    // A whole table, to be changed. It is in the file before the answer leaves.
    Dictionary& Change(std::string_view table);
    void SaveChanges();

private:
    const std::filesystem::path file_;
    Dictionary tables_;
    bool is_changed_ = false;
};

} // namespace stand_ins::backend
