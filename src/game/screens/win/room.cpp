/*
 * Lists the scenarios, views and star component of the win windows once, and both registrations
 * work from that list. A new class of this kind has to be added to it to be registered by either.
 */
#include "game/screens/win/room.h"

#include "game/screens/win/campaign_win_window.h"
#include "game/screens/win/daily_win_window.h"
#include "game/screens/win/win_level_scenario.h"
#include "game/window_layer/scenarios/window_list.h"

namespace screens::win {

using Windows =
    window_layer::WindowList<WinLevelScenario, CampaignWinLevelWindowScenario, WinLevelWindowView,
                             DailySudokuWinLevelWindowScenario, DailySudokuWinLevelWindowView, ArrivingStars>;

void RegisterTypes(engine::TypeList& types) { Windows::RegisterTypes(types); }
void RegisterServices(engine::Container& services) { Windows::RegisterServices(services); }

} // namespace screens::win
