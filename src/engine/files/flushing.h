// Settings for tests, which have no time to wait for the disk, and which ask what a power cut would leave on it.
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
// Called for each file that has been written, and with `Flush::Yes` for one that would survive a power cut.
using WriteWatcher = std::function<void(const std::filesystem::path& path, Flush flush)>;
void SetWriteWatcher(WriteWatcher watcher);

} // namespace engine::files
