// The largest board while it is played.
#include <benchmark/benchmark.h>

#include "tests/game/sudoku_level/game.h"

using namespace sudoku::level;

namespace {

struct LargestLevel : Game {
    LargestLevel() {
        level->StartGame(0);
        cell = EmptyCells(*level)[0];
    }
    // A number goes in and out again. Either can be undone.
    void Move() { Enter(*level, cell, Cell(*level, cell).TargetNumber()); }

    const std::shared_ptr<SudokuGameLevelController> level = NewLevel(Grid9, Overlap2Grids);
    int cell;
};

void MoveWithItsUndoRecord(benchmark::State& state) {
    LargestLevel game;
    int moves = 0;
    for (auto _ : state) {
        game.Move();
        if (++moves % 200 == 0) game.level->CommandsExecutor().Clear(); // a long level
    }
}
BENCHMARK(MoveWithItsUndoRecord)->Unit(benchmark::kMicrosecond);

void AutosaveTextAfter200Moves(benchmark::State& state) {
    LargestLevel game;
    for (int move = 0; move < 200; ++move) game.Move();
    std::size_t size = 0;
    for (auto _ : state) size = (game.level->Serialize() + game.level->CommandsExecutor().Serialize()).size();
    state.counters["bytes"] = double(size);
}
BENCHMARK(AutosaveTextAfter200Moves)->Unit(benchmark::kMicrosecond);

} // namespace
