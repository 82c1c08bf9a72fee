/*
 * Hooks the level map into the game: its component types go into the engine's type list, its
 * services into the container. `StartMap` is only handed over as a startup entry here. When it
 * runs, it takes the map's configuration from the server configs and initializes the facade with
 * it.
 */
#include "game/sudoku/level_map/room.h"

#include "engine/base/container.h"
#include "game/app/api/server_configs.h"
#include "game/app/api/startup.h"
#include "game/render/api/render_manager.h"
#include "game/social/api/facebook.h"
#include "game/sudoku/api/campaign.h"
#include "game/sudoku/level_map/breeze.h"
#include "game/sudoku/level_map/facade.h"
#include "game/sudoku/level_map/map_view.h"
#include "game/sudoku/level_map/scenery/ground.h"
#include "game/sudoku/level_map/scenery/path.h"
#include "game/sudoku/level_map/scenery/props.h"
#include "library/ui_framework/windows/ui_config.h"

namespace sudoku::level_map {

static void StartMap(app::server_configs::IServerConfigsManager& configs, ISagaMapModuleFacade& map) {
    // Checked first, so that a missing configuration ends the startup entry with an error that
    // names the map, before the facade is touched.
    if (!configs.HasConfig("saga_map_config")) throw engine::StateError("Not found configs for saga map");
    map.Initialize(configs.GetConfig<SagaMapDataProvider>("saga_map_config"));
}

void RegisterTypes(engine::TypeList& types) {
    types.Add<SagaMapView, SagaMapLocationsScrollView, SagaMapLocationFlyweightView, SagaMapLocationView,
              SagaMapButtonView, SagaMapButtonStarsView, SagaMapButtonStarView, SagaMapAvatarView, Ground, Path, Props,
              Breeze>();
}

void RegisterServices(engine::Container& services) {
    services.Add<SagaMapControllerFactory>();
    services.Add<SagaMapModuleFacade>().As<ISagaMapModuleFacade>();
    app::startup::AddEntry(services, app::startup::Entry::SagaMapModuleInitialize, StartMap);
}

} // namespace sudoku::level_map
