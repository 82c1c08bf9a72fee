/*
 * Registers the asset types of the level data, and the services that provide settings, levels and
 * puzzles. Settings and level list come straight from their resources, while the puzzles have a
 * factory of their own. A startup entry then builds the index of levels that lookups by id depend
 * on.
 */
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
    // The puzzles are by far the largest of them, and the game starts without any.
    services.Add<SudokuPrefilledLevelsDataProvider>([&assets](engine::Container&) {
        const auto stored =
            assets.Resource<SudokuPrefilledLevelsDataProvider>("Configs/Game/SudokuPrefilledLevelsConfig");
        if (!stored) throw engine::StateError("there are no puzzles");
        auto puzzles = std::make_unique<SudokuPrefilledLevelsDataProvider>();
        // The list is copied. SetData and ClearData on the service therefore don't touch the
        // stored asset.
        puzzles->SetData(stored->PrefilledLevelsData());
        return puzzles;
    });
    RegisterDataAssetResource<GameLevelsDataProvider>(services, assets, "Configs/Game/GameLevelsConfig");
    services.Add<GameLevelsModuleFacade>().As<IGameLevelsModuleFacade>();
    services.Add<SudokuGameLevelDataProvider>();

    using namespace app::startup;
    AddEntry(services, Entry::GameLevelsModuleInit, [](IGameLevelsModuleFacade& levels) { levels.Initialize(); });
}

} // namespace sudoku::level_data
