#pragma once

#include "game/window_layer/held.h"

namespace screens {

// The model for opening the scenario "StartGame".
struct StartGameWindowScenarioModel {
    // Becomes true when the game has finished starting, which may be after the window has opened. Until then Play
    // waits.
    window_layer::HeldValue<bool> initialization_completed_token = window_layer::Fixed(true);
};

} // namespace screens
