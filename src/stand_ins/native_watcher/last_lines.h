// The end of the log, kept where a crashing program can still write it to a file.
#pragma once

#include <array>
#include <string>

namespace stand_ins::native_watcher {

// A ring buffer without pointers, so that its memory can be written to a file as it is.
class LastLines {
public:
    void Add(std::string_view lines);
    // The lines that are still complete, the oldest first.
    std::string Text() const;

private:
    std::array<char, 16 * 1024> bytes_{};
    std::uint64_t added_ = 0;
};

} // namespace stand_ins::native_watcher
