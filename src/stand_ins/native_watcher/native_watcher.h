#pragma once

#include "engine/outside/native_watcher.h"
#include "stand_ins/native_watcher/crash_trap.h"
#include "stand_ins/native_watcher/watchdog.h"

namespace stand_ins::native_watcher {

// Watches for real, and keeps what it has seen in `StandIns/NativeWatcher/` until the next start. On invented time it
// only tells what is kept: there neither a pause nor a signal is the game's.
class NativeWatcher final : public engine::outside::INativeWatcher {
public:
    // Crashes are caught from now on, long before the game asks for them. One at a time.
    explicit NativeWatcher(engine::scene::World& world);

    void StartWatchdog(std::int64_t timeout_in_milliseconds, FreezeListener listener) override;
    void CheckCrashes(Callback on_check_previous_crash) override;
    void Remember(std::string_view lines) override;

    // What it was given; tests call back by these.
    std::int64_t timeout_in_milliseconds = 0;
    FreezeListener freezes;
    Callback on_check_previous_crash;

private:
    void KeepFreeze(const std::string& stack, const std::filesystem::path& file);

    engine::scene::World& world_;
    std::mutex lines_lock_;
    LastLines lines_;
    // The watchdog's alone.
    std::string freeze_;
    std::optional<CrashTrap> crash_trap_;
    std::optional<Watchdog> watchdog_;
};

} // namespace stand_ins::native_watcher
