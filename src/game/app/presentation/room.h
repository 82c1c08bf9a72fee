// How the game shows itself: its language, its skin, and the animations that wait for their window.
#pragma once

#include "engine/base/room.h"

namespace app::presentation {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace app::presentation
