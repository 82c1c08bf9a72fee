/*
 * Puts the booster scenario and its view into one list, from which both the types and the services
 * are registered, so the two can't diverge.
 */
#include "game/screens/booster_unlock/room.h"

#include "game/screens/booster_unlock/booster_unlock_window.h"
#include "game/window_layer/scenarios/window_list.h"

namespace screens::booster_unlock {

using Windows = window_layer::WindowList<BoosterUnlockWindowScenario, BoosterUnlockWindowView>;

void RegisterTypes(engine::TypeList& types) { Windows::RegisterTypes(types); }
void RegisterServices(engine::Container& services) { Windows::RegisterServices(services); }

} // namespace screens::booster_unlock
