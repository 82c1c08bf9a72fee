// Protects against unwanted purchases. A window that opens over a level may come under a finger that is still tapping
// the board, so a button that costs something ignores taps until the finger has rested for a moment.
#pragma once

#include "engine/scene/world.h"

namespace window_layer {

class FingerGuard {
public:
    static constexpr float seconds_of_rest = 1.2f;

    // To be called when the window has opened.
    void Raise() { raised_until_ = Now() + seconds_of_rest; }
    void Lower() { raised_until_ = 0; }
    // True when the tap came too soon and must be ignored. The wait then begins again.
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
