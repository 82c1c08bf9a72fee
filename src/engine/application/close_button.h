// The close button in the title bar: `world.Part<CloseButton>()`.
#pragma once

#include "engine/base/event.h"

namespace engine::scene {
class World;
}

namespace engine::application {

struct CloseButton {
    explicit CloseButton(scene::World&) {}

    // Sets `stays_open` to warn a player who would lose something that can't be kept. Warn only once, or the program
    // could not be closed. Not raised without focus, when nobody would see the warning.
    Event<bool&> Clicked;
};

} // namespace engine::application
