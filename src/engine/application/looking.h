// How a test or a benchmark finds what a player would tap.
#pragma once

#include "engine/scene/world.h"

namespace engine::application {

// By some of the names on the way to it: "WinLevel/Next". Of several the last one; null for none.
scene::SceneObject* FindActive(scene::World& world, std::string_view path);
// Of its middle, in pixels. Throws `StateError` when no camera sees it.
Vector2 PlaceOnScreen(scene::World& world, const scene::SceneObject& object);

} // namespace engine::application
