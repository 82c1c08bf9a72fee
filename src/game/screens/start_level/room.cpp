/*
 * Registers the start level window with the engine. Both functions go through one list, so the
 * scenario and its view are registered together.
 */
#include "game/screens/start_level/room.h"

#include "game/screens/start_level/start_level_window.h"
#include "game/window_layer/scenarios/window_list.h"

namespace screens::start_level {

using Windows = window_layer::WindowList<StartLevelWindowScenario, StartLevelWindowView>;

void RegisterTypes(engine::TypeList& types) { Windows::RegisterTypes(types); }
void RegisterServices(engine::Container& services) { Windows::RegisterServices(services); }

} // namespace screens::start_level
