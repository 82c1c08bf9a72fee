/*
 * Registers the scenario and the views of the start window, passing one shared list to both the
 * type registration and the service registration.
 */
#include "game/screens/start/room.h"

#include "game/screens/start/start_game_scenario.h"
#include "game/screens/start/start_game_view.h"
#include "game/window_layer/scenarios/window_list.h"

namespace screens::start {

using Windows =
    window_layer::WindowList<StartGameWindowScenario, StartGameWindowView, StartGameWindowButtonFacebookView>;

void RegisterTypes(engine::TypeList& types) { Windows::RegisterTypes(types); }

void RegisterServices(engine::Container& services) { Windows::RegisterServices(services); }

} // namespace screens::start
