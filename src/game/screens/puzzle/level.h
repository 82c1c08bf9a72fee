// Names and the basic view model that all parts of the puzzle screen use.
#pragma once

#include "game/sudoku/api/board.h"
#include "game/sudoku/api/level.h"
#include "game/window_layer/held.h"
#include "game/window_layer/views/bound_view.h"

namespace screens::puzzle {

using namespace window_layer;

using Level = sudoku::level::ISudokuGameLevelController;
using LevelPointer = std::shared_ptr<Level>;
using sudoku::board::CellContent;
using sudoku::level::SudokuGameLevelStateType;

// The view model of every view that needs only the level.
struct LevelViewModel final : IViewModelMarkup {
    explicit LevelViewModel(LevelPointer level) : level(std::move(level)) {}

    const LevelPointer level;
};

} // namespace screens::puzzle
