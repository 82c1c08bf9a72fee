// What the backend remembers: tables of values by name, in one JSON file.
#pragma once

#include "stand_ins/backend/call.h"

namespace stand_ins::backend {

class State {
public:
    // With an empty path nothing is saved.
    explicit State(std::filesystem::path file);

    // Null when the table has nothing under the key.
    Value Find(std::string_view table, std::string_view key) const;
    // A whole table, to be changed. The changes are saved before the answer to the present call leaves.
    Dictionary& Change(std::string_view table);
    // False when some can't be written, as on a full disk. The next call tries it again.
    bool SaveChanges();

private:
    const std::filesystem::path file_;
    Dictionary tables_;
    bool is_changed_ = false;
};

} // namespace stand_ins::backend
