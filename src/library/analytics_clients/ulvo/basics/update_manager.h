// What the client needs of the running application: its comings and goings, and a place for routines.
#pragma once

#include "engine/base/event.h"
#include "engine/waiting/task.h"

namespace ulvo {

class UMDUpdateManager {
public:
    // Throws `StateError` without a world.
    UMDUpdateManager();
    UMDUpdateManager(const UMDUpdateManager&) = delete;

    // Runs the first step at once. The routine ends with this object at the latest.
    void StartRoutine(engine::Routine routine);

    // No frame runs, and with that no routine. The program may be ended without another word.
    static bool IsPlayerAway();

    // Only from the next frame on, and only when it has changed.
    engine::Event<bool> ApplicationPause;
    engine::Event<bool> ApplicationFocus;
    engine::Event<> ApplicationQuit;

private:
    engine::Routine BecomeReady();
    void HearPause(bool is_paused);

    bool is_ready_ = false;
    std::optional<bool> last_pause_;
    engine::Subscriptions subscriptions_;
    std::vector<engine::Routine> routines_;
};

} // namespace ulvo
