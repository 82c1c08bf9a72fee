#pragma once

#include "engine/outside/native_watcher.h"
#include "stand_ins/native_watcher/crash_trap.h"
#include "stand_ins/native_watcher/watchdog.h"

namespace stand_ins::native_watcher {

// Really watches for freezes and crashes, and keeps them in `StandIns/NativeWatcher/` until the next start. In tests on
// invented time it does not watch, since pauses and signals there are not the game's, and only reports what was kept.
class NativeWatcher final : public engine::outside::INativeWatcher {
public:
    // Begins to catch crashes at once, long before the game asks for them. There may be one watcher at a time.
    explicit NativeWatcher(engine::scene::World& world);

    void StartWatchdog(std::int64_t timeout_in_milliseconds, FreezeListener listener) override;
    void CheckCrashes(Callback on_check_previous_crash) override;
    void Remember(std::string_view lines) override;

    // What the game has passed in. Tests call these to stage a freeze or a crash.
    std::int64_t timeout_in_milliseconds = 0;
    FreezeListener freezes;
    Callback on_check_previous_crash;

private:
    void KeepFreeze(const std::string& stack, const std::filesystem::path& file);

    engine::scene::World& world_;
    std::mutex lines_lock_;
    LastLines lines_;
    // Only used on the watchdog's thread.
    std::string freeze_;
    std::optional<CrashTrap> crash_trap_;
    std::optional<Watchdog> watchdog_;
};

} // namespace stand_ins::native_watcher
