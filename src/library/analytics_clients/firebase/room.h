// Starts the services of `engine/outside/firebase.h`. To wait for them, begin at `firebase_wrapper.h`.
#pragma once

#include "engine/base/room.h"

namespace firebase {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace firebase
