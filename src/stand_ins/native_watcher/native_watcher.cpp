/*
 * Keeps the report of a freeze or a crash on disk and hands it to the game's callbacks. Log lines
 * from `Remember` are shared with the crash trap and go into the report of a freeze. A crash of an
 * earlier run is set aside by the constructor and waits for `CheckCrashes`, while an earlier
 * freeze is told by `StartWatchdog` before it watches for new ones.
 */
#include "stand_ins/native_watcher/native_watcher.h"

#include "engine/base/log_listener.h"
#include "engine/files/files.h"
#include "engine/waiting/waits.h"
#include "stand_ins/common/own_files.h"

namespace stand_ins::native_watcher {
namespace {

namespace fs = std::filesystem;

bool IsTimeReal() { return engine::Waits::GetJobs() == engine::Waits::Jobs::OnThreads; }

fs::path FileNamed(const char* name) {
    const fs::path folder = FolderOf("NativeWatcher");
    std::error_code ignored;
    fs::create_directories(folder, ignored);
    return folder / name;
}

// Each is told once.
std::string Take(const fs::path& file) {
    std::error_code ignored;
    if (!fs::exists(file, ignored)) return {};
    const std::string bytes = engine::files::ReadFile(file).value_or("");
    fs::remove(file, ignored);
    return bytes;
}

} // namespace

NativeWatcher::NativeWatcher(engine::scene::World& world) : world_(world) {
    if (!IsTimeReal()) return;
    // It lies aside until somebody asks, which this run may not live to do.
    const fs::path file = FileNamed("crash");
    std::error_code failure;
    // For a missing file the size is a huge number and only `failure` tells, so both are checked.
    // The rename must come before the trap gets the same path.
    if (fs::file_size(file, failure) > 0 && !failure) fs::rename(file, FileNamed("earlier_crash"), failure);
    crash_trap_.emplace(file, lines_);
}

void NativeWatcher::StartWatchdog(std::int64_t timeout, FreezeListener listener) {
    // Joins the old watchdog's thread first, as its callbacks use `freezes`, which is replaced
    // below.
    watchdog_.reset();
    timeout_in_milliseconds = timeout;
    freezes = std::move(listener);
    const fs::path file = FileNamed("freeze");
    if (const std::string earlier = Take(file); !earlier.empty()) freezes.on_check_previous_anr(earlier);
    if (!IsTimeReal()) return;
    const auto thawed = [this, file] {
        std::error_code ignored;
        // The freeze is told in this run, so the next start must not find it again.
        fs::remove(file, ignored);
        freezes.on_app_not_responding(freeze_);
    };
    watchdog_.emplace(world_, std::chrono::milliseconds(timeout),
                      Watchdog::Listener{[this, file](const std::string& stack) { KeepFreeze(stack, file); }, thawed});
}

// At once: the player may not wait for the game to come back.
void NativeWatcher::KeepFreeze(const std::string& stack, const fs::path& file) {
    // Other threads may add lines meanwhile. The lock is let go before the write, so that they
    // need not wait for the disk.
    std::unique_lock lock(lines_lock_);
    freeze_ = stack + "Last lines:\n" + lines_.Text();
    lock.unlock();
    // The main thread may be frozen inside the log.
    const engine::ConsoleOnly past_the_log;
    engine::files::WriteFile(file, freeze_);
}

void NativeWatcher::CheckCrashes(Callback callback) {
    on_check_previous_crash = std::move(callback);
    const std::string earlier = CrashTrap::Describe(Take(FileNamed("earlier_crash")));
    if (!earlier.empty()) on_check_previous_crash(earlier);
}

void NativeWatcher::Remember(std::string_view lines) {
    const std::scoped_lock lock(lines_lock_);
    lines_.Add(lines);
}

} // namespace stand_ins::native_watcher
