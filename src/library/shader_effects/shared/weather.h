#pragma once

#include "engine/scene/world.h"

namespace shader_effects {

// The clock of wind and light, "_Weather" in their shaders: `world.Part<Weather>()`. It counts like the engine's, one
// in twenty seconds, but can come to rest; only then does a screen that shows them stand still and cost no battery.
class Weather {
public:
    explicit Weather(engine::scene::World& world);

    // While set, the clock stands still. It slows down, and speeds up again, within a second.
    bool is_calm = false;

private:
    void Advance(float seconds);

    float pace_ = 1;
    double seconds_ = 0;
    engine::Subscription frames_;
};

} // namespace shader_effects
