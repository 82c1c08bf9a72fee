// The end of the log, where a program that is dying can still reach it.
#pragma once

#include <array>
#include <string>

namespace stand_ins::native_watcher {

// Plain bytes in a ring: it is written to a file as it lies in memory.
class LastLines {
public:
    void Add(std::string_view lines);
    // Whole lines, the oldest first.
    std::string Text() const;

private:
    std::array<char, 16 * 1024> bytes_{};
    std::uint64_t added_ = 0;
};

} // namespace stand_ins::native_watcher
