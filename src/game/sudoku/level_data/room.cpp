#include "game/sudoku/level_data/room.h"

#include "engine/assets/registration.h"
#include "game/app/api/startup.h"
#include "game/sudoku/level_data/levels.h"
#include "game/sudoku/level_data/module_config.h"

namespace sudoku::level_data {

void RegisterTypes(engine::TypeList& types) {
    types.Add<SudokuGameLevelDataModel, GameLevelsDataProvider, SudokuPrefilledLevelsDataProvider,
              SudokuGameModuleDataProvider>();
}

void RegisterServices(engine::Container& services) {
    using engine::assets::RegisterDataAssetResource;
    auto& assets = services.Get<engine::assets::Assets>();
    RegisterDataAssetResource<SudokuGameModuleDataProvider>(services, assets, "Configs/Game/SudokuGameModuleConfig");
    RegisterDataAssetResource<SudokuPrefilledLevelsDataProvider>(services, assets,
                                                                 "Configs/Game/SudokuPrefilledLevelsConfig");
    RegisterDataAssetResource<GameLevelsDataProvider>(services, assets, "Configs/Game/GameLevelsConfig");
    services.Add<GameLevelsModuleFacade>().As<IGameLevelsModuleFacade>();
    services.Add<SudokuGameLevelDataProvider>();

    using namespace app::startup;
    AddEntry(services, Entry::GameLevelsModuleInit, [](IGameLevelsModuleFacade& levels) { levels.Initialize(); });
}

} // namespace sudoku::level_data
