/*
 * Advances a shader clock with the scaled frame time, easing its pace between standstill and full
 * speed.
 */
#include "library/shader_effects/shared/weather.h"

#include "engine/graphics/resources/material.h"

namespace shader_effects {

using namespace engine;

Weather::Weather(scene::World& world)
    : frames_(world.On(scene::Phase::Animate).Subscribe([this](const FrameTime& time) { Advance(time.scaled); })) {}

void Weather::Advance(float seconds) {
    static const graphics::ValueName clock("_Weather");
    // After 0.25 calm seconds at full pace, the pace is 0.75.
    pace_ = std::clamp(pace_ + (is_calm ? -seconds : seconds), 0.f, 1.f);
    seconds_ += pace_ * seconds;
    graphics::GlobalValues().Set(clock, float(seconds_ / 20));
}

} // namespace shader_effects
