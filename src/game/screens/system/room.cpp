/*
 * Registers the system windows with the engine from a single list. The content view is listed
 * beside the window view that holds it. Scenarios whose windows take no model stand here without a
 * view of their own.
 */
#include "game/screens/system/room.h"

#include "game/screens/system/connection_lost.h"
#include "game/screens/system/force_update.h"
#include "game/screens/system/notices.h"
#include "game/window_layer/scenarios/window_list.h"

namespace screens::system {

using Windows =
    window_layer::WindowList<ForceUpdateWindowScenario, ForceUpdateWindowView, ConnectionLostWindowScenario,
                             ConnectionLostWindowView, ConnectionLostWindowContentView,
                             ServerConnectionProblemsWindowScenario, QuitGameWindowScenario, QuitGameWindowView,
                             NothingSavedWindowScenario, ComingSoonWindowScenario, CookieStartWindowView>;

void RegisterTypes(engine::TypeList& types) { Windows::RegisterTypes(types); }

void RegisterServices(engine::Container& services) { Windows::RegisterServices(services); }

} // namespace screens::system
