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
    void SaveChanges();
    // Whether the table has changes that can't be written, as on a full disk. The next call tries it again.
    bool IsUnsaved(std::string_view table) const { return unsaved_.contains(table); }

private:
    const std::filesystem::path file_;
    Dictionary tables_;
    std::set<std::string, std::less<>> unsaved_;
};

} // namespace stand_ins::backend
