/*
 * Fills the container with the services of sudoku: first three data providers that are tied to
 * config assets, then the controllers and facades of levels and campaign. Most of the latter are
 * registered under interfaces, so that their users need not know the classes.
 */
#include "game/sudoku/services.h"

#include "engine/assets/registration.h"
#include "game/sudoku/campaign/campaign.h"
#include "game/sudoku/campaign/game_modes.h"
#include "game/sudoku/level/game_progress.h"
#include "game/sudoku/level/module_facade.h"
#include "game/sudoku/level/statistics.h"

namespace sudoku {

void RegisterServices(engine::Container& services, engine::assets::Assets& assets) {
    using namespace campaign;
    using namespace level;
    using namespace level_data;
    using engine::assets::RegisterDataAssetResource;
    // The paths are plain strings, so the compiler does not notice when one no longer matches its
    // asset.
    RegisterDataAssetResource<SudokuGameModuleDataProvider>(services, assets, "Configs/Game/SudokuGameModuleConfig");
    RegisterDataAssetResource<SudokuPrefilledLevelsDataProvider>(services, assets,
                                                                 "Configs/Game/SudokuPrefilledLevelsConfig");
    RegisterDataAssetResource<GameLevelsDataProvider>(services, assets, "Configs/Game/GameLevelsConfig");
    services.Add<SudokuGameLevelDataProvider>();
    services.Add<SudokuGameLevelControllerFactory>();
    // `IMementoController` is registered twice, here and for the campaign facade below, next to
    // the interfaces that are particular to each.
    services.Add<SudokuModuleFacade>().As<ISudokuModuleFacade>().As<core::serialize::IMementoController>();
    services.Add<CampaignGameProgressController>().As<ICampaignGameProgressController>();
    services.Add<CampaignGameModeFacade>()
        .As<ICampaignGameModeFacade>()
        .As<IGameModeFacade>()
        .As<core::serialize::IMementoController>();
    services.Add<GameModesModuleFacade>().As<IGameModesModuleFacade>();
    services.Add<GameFlowModuleFacade>().As<IGameFlowModuleFacade>();
    services.Add<GameStatisticsModuleFacade>().As<IGameStatisticsModuleFacade>();
}

} // namespace sudoku
