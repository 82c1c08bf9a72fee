// Connects the client with the running application: reports pause, focus and quit, and runs the client's routines.
#pragma once

#include "engine/base/event.h"
#include "engine/waiting/task.h"

namespace ulvo {

class UMDUpdateManager {
public:
    // Throws `StateError` when there is no world.
    UMDUpdateManager();
    UMDUpdateManager(const UMDUpdateManager&) = delete;

    // Runs the first step at once. The routine ends with this object at the latest.
    void StartRoutine(engine::Routine routine);

    // Whether the game is paused, without focus or quitting. No frames and no routines run then, and the system may end
    // the program without notice.
    static bool IsPlayerAway();

    // Raised only from the second frame on, and only when the state has changed.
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
