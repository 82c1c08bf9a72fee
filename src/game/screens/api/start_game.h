#pragma once

#include "game/window_layer/held.h"

namespace screens {

// What the scenario "StartGame" is opened with.
struct StartGameWindowScenarioModel {
    // The first time, the start of the game still goes on behind it.
    window_layer::HeldValue<bool> initialization_completed_token = window_layer::Fixed(true);
};

} // namespace screens
