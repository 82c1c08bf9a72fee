// Over a level a window opens under a finger that may still be tapping the board or the tray. What costs something
// there takes a tap only when the finger has rested.
#pragma once

#include "engine/scene/world.h"

namespace window_layer {

class FingerGuard {
public:
    static constexpr float seconds_of_rest = 1.2f;

    // When the window has come in.
    void Raise() { raised_until_ = Now() + seconds_of_rest; }
    void Lower() { raised_until_ = 0; }
    // A tap that comes too soon also begins the wait anew.
    [[nodiscard]] bool CatchesTap() {
        if (Now() >= raised_until_) return false;
        Raise();
        return true;
    }

private:
    static float Now() { return engine::scene::World::Current()->Time(); }

    float raised_until_ = 0;
};

} // namespace window_layer
