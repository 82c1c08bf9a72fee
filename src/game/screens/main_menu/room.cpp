/*
 * Registers the menu's scenario, views and services. Both functions use the one `Windows` list, so
 * a view added there is covered by both.
 */
#include "game/screens/main_menu/room.h"

#include "game/screens/main_menu/main_menu_scenario.h"
#include "game/window_layer/scenarios/window_list.h"

namespace screens::main_menu {

using Windows = window_layer::WindowList<MainMenuWindowScenario, MainMenuWindowView, OffersHolderView,
                                         OfferIconHolderView, OfferIconView>;

void RegisterTypes(engine::TypeList& types) { Windows::RegisterTypes(types); }

void RegisterServices(engine::Container& services) {
    services.Add<MainMenuViewModelFactory>();
    // `StartUpPass` takes this by reference in its constructor, so it has to be registered as
    // well.
    services.Add<PopupWatch>();
    services.Add<StartUpPass>();
    Windows::RegisterServices(services);
}

} // namespace screens::main_menu
