// Puts the rooms together. It alone may look into all of them.
#pragma once

#include "engine/application/application.h"

namespace composition {

// Lists everything that content can name. Calling it again changes nothing.
void RegisterTypes();
// The types and services of every room, and the assets, which lie beside the program. Throws when these lack a config
// or the first scene.
void Assemble(engine::application::Application& application);
// Shows the first scene. The game starts with the first frame.
void Launch(engine::application::Application& application);

} // namespace composition
