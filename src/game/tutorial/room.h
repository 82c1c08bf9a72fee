#pragma once

#include "engine/base/room.h"

namespace tutorial {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

// Makes the start of the game hand the lessons to the launcher. It does so anyway: this is for a test that wants them
// back.
void AddLessonsEntry(engine::Container& services);

} // namespace tutorial
