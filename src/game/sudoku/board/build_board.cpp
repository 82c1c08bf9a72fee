#include "game/sudoku/board/build_board.h"

#include "game/sudoku/level_data/module_config.h"

namespace sudoku::board {

SudokuGameLevelView& BuildBoard(engine::scene::World& world, shapes::SudokuLevelGridType grid_type,
                                shapes::SudokuLevelGridOverlapType overlap_type) {
    engine::scene::SceneObject& object = world.New("Board");
    object.SetActive(false);
    auto& board = object.Add<SudokuGameLevelView>();
    board.grid_type_ = grid_type;
    board.grid_overlap_type_ = overlap_type;
    object.SetActive(true);

    const auto level = std::make_shared<level_data::SudokuGameLevelDataModel>();
    level->grid_type = grid_type;
    level->overlap_type = overlap_type;
    level->points_per_cell = 10;
    level->max_time = 600;
    level->prefilled_cells_count = int(board.Cells().size()) / 2;
    static const level_data::SudokuPrefilledLevelsDataProvider no_puzzles;
    static const level_data::SudokuGameModuleDataProvider no_looks;
    board.Initialize(level, no_puzzles, no_looks);
    return board;
}

} // namespace sudoku::board
