#include "game/sudoku/room.h"

#include "engine/assets/registration.h"
#include "engine/base/container.h"
#include "game/app/api/startup.h"
#include "game/sudoku/board/board.h"
#include "game/sudoku/board/cell_views.h"
#include "game/sudoku/campaign/campaign.h"
#include "game/sudoku/campaign/game_modes.h"
#include "game/sudoku/level/game_progress.h"
#include "game/sudoku/level/module_facade.h"
#include "game/sudoku/level/statistics.h"

namespace sudoku {

void RegisterTypes(engine::TypeList& types) {
    using namespace board;
    using namespace level_data;
    types.Add<SudokuGameLevelView, SudokuGameLevelTransformStartAnimationView, SudokuPuzzleCellView,
              MultipleNumbersSudokuPuzzleCellStateView, SudokuPuzzleCellColoredStateView,
              SudokuPuzzleCellMonochromeStateView, SudokuGameLevelDataModel, GameLevelsDataProvider,
              SudokuPrefilledLevelsDataProvider, SudokuGameModuleDataProvider>();
}

void RegisterServices(engine::Container& services) {
    using namespace campaign;
    using namespace level;
    using namespace level_data;
    using engine::assets::RegisterDataAssetResource;
    auto& assets = services.Get<engine::assets::Assets>();
    RegisterDataAssetResource<SudokuGameModuleDataProvider>(services, assets, "Configs/Game/SudokuGameModuleConfig");
    RegisterDataAssetResource<SudokuPrefilledLevelsDataProvider>(services, assets,
                                                                 "Configs/Game/SudokuPrefilledLevelsConfig");
    RegisterDataAssetResource<GameLevelsDataProvider>(services, assets, "Configs/Game/GameLevelsConfig");
    services.Add<GameLevelsModuleFacade>().As<IGameLevelsModuleFacade>();
    services.Add<SudokuGameLevelDataProvider>();
    services.Add<SudokuGameLevelControllerFactory>();
    services.Add<SudokuModuleFacade>().As<ISudokuModuleFacade>().As<core::serialize::IMementoController>();
    services.Add<CampaignGameProgressController>().As<ICampaignGameProgressController>();
    services.Add<CampaignGameModeUserDataProvider>();
    services.Add<CampaignGameModeFacade>()
        .As<ICampaignGameModeFacade>()
        .As<IGameModeFacade>()
        .As<core::serialize::IMementoController>();
    services.Add<GameModesModuleFacade>().As<IGameModesModuleFacade>();
    services.Add<GameFlowModuleFacade>().As<IGameFlowModuleFacade>();
    services.Add<GameStatisticsModuleFacade>().As<IGameStatisticsModuleFacade>();

    using namespace app::startup;
    AddEntry(services, Entry::GameLevelsModuleInit, [](IGameLevelsModuleFacade& levels) { levels.Initialize(); });
    AddEntry<CampaignGameModeInitCommand>(services, Entry::CampaignGameModeInit);
    AddEntry(services, Entry::SudokuModuleInitialize, [](ISudokuModuleFacade& game) { game.Initialize(); });
}

} // namespace sudoku
