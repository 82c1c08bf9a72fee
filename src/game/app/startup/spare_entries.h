// Ready for `AddEntry`, but no entry of today's start. Those that load bundles in two goes are in the room `packs`.
#pragma once

#include "game/app/api/game_loading_screen.h"
#include "game/app/api/server_configs.h"
#include "game/events/api/calendar.h"
#include "game/tutorial/api/graph_scenarios.h"

namespace app::startup {

inline void InitializeCalendar(server_configs::IServerConfigsManager& configs,
                               events::calendar::ICalendarManager& calendar,
                               const std::vector<events::calendar::ICalendarItemActivationController*>& features) {
    if (!configs.HasConfig("calendar_config")) throw engine::StateError("Not found configs for calendar");
    calendar.Initialize(features, configs.GetConfig<events::calendar::CalendarDataModel>("calendar_config"));
}

inline void TutorialDisable(tutorial::graph::IScenarioLauncher& launcher) { launcher.Clear(); }

inline engine::Task<> GameLoadingScreenModuleStart(game_loading_screen::IGameLoadingScreenModuleFacade& window) {
    return window.Initialize();
}

} // namespace app::startup
