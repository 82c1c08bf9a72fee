// A program that has crashed can trust nothing: it writes bare numbers into a file that is open already, and the next
// run puts them into words.
#pragma once

#include <filesystem>

#include "engine/base/spare_stack.h"
#include "stand_ins/native_watcher/last_lines.h"

namespace stand_ins::native_watcher {

// For as long as it lives; one at a time. The program still ends as it would have.
class CrashTrap {
public:
    CrashTrap(const std::filesystem::path& file, const LastLines& lines);
    ~CrashTrap();
    CrashTrap(const CrashTrap&) = delete;

    // What has killed the run that wrote these bytes, where, and its last lines. Empty when nothing has.
    static std::string Describe(std::string_view bytes);

private:
    const engine::SpareStack spare_stack_;
};

} // namespace stand_ins::native_watcher
