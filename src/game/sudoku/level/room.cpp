/*
 * Registers the level's controller factory, its facades and the campaign progress controller in
 * the container, then adds the startup entry that initializes the Sudoku module.
 */
#include "game/sudoku/level/room.h"

#include "game/app/api/startup.h"
#include "game/sudoku/level/game_progress.h"
#include "game/sudoku/level/module_facade.h"
#include "game/sudoku/level/statistics.h"

namespace sudoku::level {

void RegisterServices(engine::Container& services) {
    services.Add<SudokuGameLevelControllerFactory>();
    // One registration answers for two interfaces, the game's facade and the memento controller.
    services.Add<SudokuModuleFacade>().As<ISudokuModuleFacade>().As<core::serialize::IMementoController>();
    services.Add<CampaignGameProgressController>().As<ICampaignGameProgressController>();
    services.Add<GameStatisticsModuleFacade>().As<IGameStatisticsModuleFacade>();

    using namespace app::startup;
    AddEntry(services, Entry::SudokuModuleInitialize, [](ISudokuModuleFacade& game) { game.Initialize(); });
}

} // namespace sudoku::level
