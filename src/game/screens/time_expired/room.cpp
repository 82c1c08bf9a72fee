/*
 * Registers the scenario and the views for running out of time. The two button views are listed on
 * their own beside the window view, and the tutorial view has no scenario in this list.
 */
#include "game/screens/time_expired/room.h"

#include "game/screens/time_expired/time_expired_scenario.h"
#include "game/screens/time_expired/time_expired_views.h"
#include "game/screens/time_expired/tutorial_overlap_view.h"
#include "game/window_layer/scenarios/window_list.h"

namespace screens::time_expired {

using Windows =
    window_layer::WindowList<TimerExpiredWindowScenario, TimerExpiredWindowView, TimerExpiredWindowButtonAdView,
                             TimerExpiredWindowButtonGemsView, TutorialOverlapWindowView>;

void RegisterTypes(engine::TypeList& types) { Windows::RegisterTypes(types); }
void RegisterServices(engine::Container& services) { Windows::RegisterServices(services); }

} // namespace screens::time_expired
