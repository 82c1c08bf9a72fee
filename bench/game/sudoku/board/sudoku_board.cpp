/*
 * Times the work on a board in a bare world, without the rest of the game: filling it with a
 * puzzle, saving and restoring it, and building it. The first two build one board and repeat their
 * work on it; the last makes a new world and board in each pass, so the world's own making and
 * destruction count too.
 */
#include <benchmark/benchmark.h>

#include <ctime>

#include "game/sudoku/board/build_board.h"

using namespace sudoku;

static void GeneratePuzzle(benchmark::State& state) {
    engine::scene::World world;
    // The argument is an index into the shapes. DenseRange includes both its ends, so 0 to 10
    // needs at least eleven of them.
    const shapes::BoardShape& shape = shapes::AllShapes()[state.range(0)];
    board::SudokuGameLevelView& board = board::BuildBoard(world, shape.grid_type, shape.overlap_type);
    // Time on the processor: what else the machine does is not our slowness.
    std::vector<double> times;
    for (auto _ : state) {
        const std::clock_t start = std::clock();
        board.GenerateCells();
        times.push_back(double(std::clock() - start) * 1000 / CLOCKS_PER_SEC);
    }
    std::ranges::sort(times);
    state.SetLabel(std::to_string(shape.cells.size()) + " cells");
    state.counters["median_ms"] = times[times.size() / 2];
    state.counters["worst_ms"] = times.back();
}
BENCHMARK(GeneratePuzzle)->DenseRange(0, 10)->Unit(benchmark::kMicrosecond)->MinTime(0.3);

static void SaveAndRestoreLargestBoard(benchmark::State& state) {
    engine::scene::World world;
    board::SudokuGameLevelView& board =
        board::BuildBoard(world, shapes::SudokuLevelGridType::Grid9, shapes::SudokuLevelGridOverlapType::Overlap2Grids);
    // Done once and outside the timing, so that there is a puzzle to save.
    board.GenerateCells();
    for (auto _ : state) board.DeSerialize(board.Serialize());
}
BENCHMARK(SaveAndRestoreLargestBoard)->Unit(benchmark::kMicrosecond);

static void BuildLargestBoard(benchmark::State& state) {
    for (auto _ : state) {
        engine::scene::World world;
        board::BuildBoard(world, shapes::SudokuLevelGridType::Grid9, shapes::SudokuLevelGridOverlapType::Overlap2Grids);
    }
}
BENCHMARK(BuildLargestBoard)->Unit(benchmark::kMicrosecond);
