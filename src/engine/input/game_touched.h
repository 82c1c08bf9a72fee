// Other companies' dialogs, such as advertisements, cover the game, and may never report that they are gone.
#pragma once

#include "engine/input/input.h"

namespace engine::input {

// A tap that was meant for the game may come as late as this after a dialog has covered it.
constexpr float seconds_of_late_taps = 3;

// Whether a finger has come down on the game in this frame: then nothing covers it any more.
inline bool IsGameTouched() {
    const auto& input = scene::World::Current()->Part<Input>();
    return !input.IsCaptured() && std::ranges::count(input.Touches(), TouchPhase::Began, &Touch::phase) > 0;
}

} // namespace engine::input
