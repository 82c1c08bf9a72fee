#include "game/sudoku/services.h"

#include "game/sudoku/campaign/campaign.h"
#include "game/sudoku/campaign/game_modes.h"
#include "game/sudoku/level/game_progress.h"
#include "game/sudoku/level/module_facade.h"
#include "game/sudoku/level/statistics.h"

namespace sudoku {

template <class T>
static void AddConfig(engine::Container& services, engine::assets::Assets& assets, const std::string& path) {
    auto config = assets.Resource<T>(path);
    if (!config) throw engine::KeyError("The config " + path + " is missing.");
    services.AddShared(std::move(config));
}

void RegisterServices(engine::Container& services, engine::assets::Assets& assets) {
    using namespace campaign;
    using namespace level;
    using namespace level_data;
    AddConfig<level_data::SudokuGameModuleDataProvider>(services, assets, "Configs/Game/SudokuGameModuleConfig");
    AddConfig<SudokuPrefilledLevelsDataProvider>(services, assets, "Configs/Game/SudokuPrefilledLevelsConfig");
    AddConfig<GameLevelsDataProvider>(services, assets, "Configs/Game/GameLevelsConfig");
    services.Add<SudokuGameLevelDataProvider>();
    services.Add<SudokuGameLevelControllerFactory>();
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
