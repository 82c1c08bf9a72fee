/*
 * Keeps one list of the scenarios and views of the settings and passes it to both the type
 * registration and the service registration. A new window or view has to be added to that list,
 * since neither function names a class by itself, and its header must be included here.
 */
#include "game/screens/settings/room.h"

#include "game/screens/settings/game_settings_window.h"
#include "game/screens/settings/language_window.h"
#include "game/screens/settings/main_menu_settings_scenario.h"
#include "game/screens/settings/main_menu_settings_views.h"
#include "game/window_layer/scenarios/window_list.h"

namespace screens::settings {

using Windows =
    window_layer::WindowList<SettingsGameWindowScenario, SettingsGameWindowView, LanguageSettingsWindowScenario,
                             LanguageSettingsWindowView, LanguageButtonView, SettingsMainMenuWindowScenario,
                             SettingsMainMenuWindowView, SettingsWindowTabButtonView, SettingsTabContentView,
                             StaticCrossPromoTabContentView, StaticCrossPromoCardView>;

void RegisterTypes(engine::TypeList& types) { Windows::RegisterTypes(types); }
void RegisterServices(engine::Container& services) { Windows::RegisterServices(services); }

} // namespace screens::settings
