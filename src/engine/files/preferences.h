// Small things that the game remembers by name: switches, counters, a level in progress.
#pragma once

#include "engine/data/value.h"
#include "engine/files/files.h"

namespace engine::files {

class Preferences {
public:
    explicit Preferences(std::filesystem::path file) : file_(std::move(file)) {}

    bool Has(std::string_view key) { return Values().Has(key); }
    // These return `missing` when the key does not exist or holds a value of another kind.
    std::string Text(std::string_view key, std::string_view missing = "");
    int Int(std::string_view key, int missing = 0);
    float Float(std::string_view key, float missing = 0);

    // The value is a string or a number.
    void Set(std::string_view key, Value value);
    void Delete(std::string_view key);

    // Writes the changes to the disk before it returns. The application calls it whenever the player leaves the game.
    Result Save();
    // Whether the disk did not take the last attempt, as when it is full.
    bool IsRefused() const { return is_refused_; }

private:
    Dictionary& Values();

    std::filesystem::path file_;
    Value values_; // null before they are read
    bool is_changed_ = false, is_refused_ = false;
};

} // namespace engine::files
