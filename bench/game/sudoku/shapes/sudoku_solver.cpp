/*
 * Times filling each of the first 11 board shapes at random, with a new seed in every iteration,
 * and reports the worst time beside the average.
 */
#include <benchmark/benchmark.h>

#include "game/sudoku/shapes/solver.h"

using namespace sudoku::shapes;

static void FillBoard(benchmark::State& state) {
    const BoardShape& shape = AllShapes()[state.range(0)];
    std::chrono::duration<double, std::milli> worst{};
    std::uint32_t seed = 0;
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        // Seeds count up from 1 in every run, so runs of the same length try the same seeds.
        benchmark::DoNotOptimize(FillAtRandom(shape, ++seed));
        worst = std::max<decltype(worst)>(worst, std::chrono::steady_clock::now() - start);
    }
    state.SetLabel(std::to_string(shape.cells.size()) + " cells");
    state.counters["worst_ms"] = worst.count();
}
// Both ends of the range count, so AllShapes() must hold at least 11 shapes.
BENCHMARK(FillBoard)->DenseRange(0, 10)->Unit(benchmark::kMicrosecond)->MinTime(0.3);
