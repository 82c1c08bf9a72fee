// The entry point of the sudoku game.
#pragma once

#include "game/sudoku/api/boosters.h"
#include "game/sudoku/api/campaign.h"
#include "game/sudoku/api/module_config.h"
#include "library/core/serialize/memento.h"

namespace sudoku {

class ISudokuModuleFacade : public core::serialize::IMementoController {
public:
    // Loads the boards in the background, so that the first level starts quickly.
    virtual void Initialize() = 0;
    virtual const level_data::ISudokuGameModuleDataProvider& SudokuGameModuleDataProvider() const = 0;

    // --- a level ---
    // Returns a level with a board but without a puzzle. Throws when the level has no data or no board.
    virtual engine::Task<std::shared_ptr<level::ISudokuGameLevelController>> CreateSudokuGameLevelController(
        campaign::IGameFlowController& flow) = 0;
    virtual std::shared_ptr<boosters::ISudokuGameBoostersController> CreateSudokuGameBoostersController(
        std::shared_ptr<level::ISudokuGameLevelController> level) = 0;
    virtual std::shared_ptr<boosters::ISudokuGameBoosterNotificationsController>
    CreateSudokuGameBoosterNotificationsController(
        std::shared_ptr<level::ISudokuGameLevelController> level,
        std::shared_ptr<boosters::ISudokuGameBoostersController> boosters) = 0;

    // --- the player's options; a running level hears of them through its own operations ---
    virtual level::Observable<bool>& EnterNumbersFirst() = 0;
    virtual level::Observable<bool>& AutoRemoveNotes() = 0;
    virtual level::Observable<bool>& ColoredCells() = 0;
    virtual void ChangeEnterNumberFirstState(bool is_on) = 0;
    virtual void ChangeAutoRemoveNotesState(bool is_on) = 0;
    virtual void ChangeColoredCellsState(bool is_on) = 0;
};

} // namespace sudoku
