/*
 * Registers the scene components and the two controllers of the loading screens; the cover is
 * offered as ILoadingScreenWindowController, so that other screens can depend on the interface
 * alone.
 */
#include "game/screens/loading/room.h"

#include "game/screens/loading/controllers.h"
#include "game/screens/loading/game_loading_window.h"

namespace screens::loading {

void RegisterTypes(engine::TypeList& types) {
    types.Add<GameLauncher, LoadingScreenWindowView, LoadingErrorView, LoadingScreenForceUpdateWindowView,
              GameLoadingWindowView>();
}

void RegisterServices(engine::Container& services) {
    services.Add<LoadingScreenWindowController>().As<ILoadingScreenWindowController>();
    services.Add<AppLoadingScreenWindowController>();
}

} // namespace screens::loading
