#pragma once

#include "engine/scene/world.h"

namespace shader_effects {

// The clock of the shaders for wind and light, where it is called "_Weather": `world.Part<Weather>()`. It grows by one
// in twenty seconds, as the engine's shader clock does, but it can be stopped. Only then does a screen with such
// effects stand still and save battery.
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
