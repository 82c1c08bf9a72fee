// How a test or a benchmark finds what a player would tap.
#pragma once

#include "engine/scene/world.h"

namespace engine::application {

// The active object at a path that may leave out names on the way: "WinLevel/Next". The last one when there are
// several, null when there is none.
scene::SceneObject* FindActive(scene::World& world, std::string_view path);
// Where the middle of the object is on the screen, in pixels. Throws `StateError` when no camera sees it.
Vector2 PlaceOnScreen(scene::World& world, const scene::SceneObject& object);

} // namespace engine::application
