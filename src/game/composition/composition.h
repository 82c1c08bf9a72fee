// Puts all rooms of the game together. Only this folder may include headers of every room.
#pragma once

#include "engine/application/application.h"

namespace composition {

// Registers all components and assets that content can name. Later calls do nothing.
void RegisterTypes();
// Registers the types and the services of every room, and opens the packaged content. Throws when that lacks a config
// or the first scene.
void Assemble(engine::application::Application& application);
// Shows the first scene. The game starts with the first frame.
void Launch(engine::application::Application& application);

} // namespace composition
