// For tests, which have no time to wait for a disk and want to know what a power cut would leave of it.
#pragma once

#include <filesystem>
#include <functional>

namespace engine::files {

enum class Flushing {
    Real,
    // Nobody waits for the disk, and a lasting file is written at once, without a draft.
    Pretended,
    // Nobody waits for the disk, and a lasting file follows its draft in a job of `Waits`. For one thread only.
    PretendedInJobs,
};
void SetFlushing(Flushing flushing);
Flushing GetFlushing();

enum class Flush { No, Yes };
// Hears of every file that has taken its place.
using WriteWatcher = std::function<void(const std::filesystem::path& path, Flush flush)>;
void SetWriteWatcher(WriteWatcher watcher);

} // namespace engine::files
