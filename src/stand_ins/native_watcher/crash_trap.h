// Notes how the program crashes. A crashed program can rely on very little, so it writes bare numbers into a file that
// is open already, and the next run turns them into text.
#pragma once

#include <filesystem>

#include "engine/base/spare_stack.h"
#include "stand_ins/native_watcher/last_lines.h"

namespace stand_ins::native_watcher {

// Catches crashes for as long as it lives. There may be one at a time. The crash still ends the program.
class CrashTrap {
public:
    CrashTrap(const std::filesystem::path& file, const LastLines& lines);
    ~CrashTrap();
    CrashTrap(const CrashTrap&) = delete;

    // The report of a crash from the bytes that an earlier run has written: the signal, the stack and the last lines of
    // the log. Empty when that run did not crash.
    static std::string Describe(std::string_view bytes);

private:
    const engine::SpareStack spare_stack_;
};

} // namespace stand_ins::native_watcher
