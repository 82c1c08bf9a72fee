/*
 * Puts the scenario and its view into one list, from which both the types and the services are
 * registered.
 */
#include "game/screens/lose/room.h"

#include "game/screens/lose/lose_window.h"
#include "game/window_layer/scenarios/window_list.h"

namespace screens::lose {

using Windows = window_layer::WindowList<LoseLevelWindowScenario, LoseLevelWindowView>;

void RegisterTypes(engine::TypeList& types) { Windows::RegisterTypes(types); }
void RegisterServices(engine::Container& services) { Windows::RegisterServices(services); }

} // namespace screens::lose
