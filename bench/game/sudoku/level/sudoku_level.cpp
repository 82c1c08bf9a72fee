/*
 * Times what play on a Grid9 board with Overlap2Grids costs: a move, an undo, turning the level
 * with its commands into text, and a save set off by the application's pause event. Each benchmark
 * makes its own Game, starts the level and only then collects the empty cells, once. Play() maps a
 * growing move number onto that list, so the benchmarks share the same sequence of moves.
 */
#include <benchmark/benchmark.h>

#include "game/sudoku/level/game_progress.h"
#include "tests/game/sudoku/level/bare_level.h"

using namespace sudoku;
using namespace sudoku::level;

// Cells take turns in being filled and emptied.
static void Play(ISudokuGameLevelController& level, const std::vector<int>& cells, int move) {
    // Halving the move number gives each cell two turns in a row: moves 0 and 1 take cells[0],
    // moves 2 and 3 take cells[1], and the remainder wraps round at the end of the list. The list
    // must not be empty, or the remainder would divide by zero.
    const int cell = cells[std::size_t(move) / 2 % cells.size()];
    Enter(level, cell, Cell(level, cell).TargetNumber());
}

static void MoveOnLargestBoard(benchmark::State& state) {
    Game game;
    const auto level = game.NewLevel(Grid9, Overlap2Grids);
    level->StartGame(0);
    const std::vector<int> cells = EmptyCells(*level);
    int move = 0;
    for (auto _ : state) {
        Play(*level, cells, move);
        // The commands pile up with the moves. Clearing them after every 200, off the clock, keeps
        // a late move comparable with an early one.
        if (++move % 200 != 0) continue;
        state.PauseTiming();
        level->CommandsExecutor().Clear();
        state.ResumeTiming();
    }
}
BENCHMARK(MoveOnLargestBoard)->Unit(benchmark::kMicrosecond);

static void UndoOnLargestBoard(benchmark::State& state) {
    Game game;
    const auto level = game.NewLevel(Grid9, Overlap2Grids);
    level->StartGame(0);
    const std::vector<int> cells = EmptyCells(*level);
    for (auto _ : state) {
        state.PauseTiming();
        // The move number stays 0 because the undo has emptied cells[0] again, so each iteration
        // fills the same cell.
        Play(*level, cells, 0);
        state.ResumeTiming();
        level->UndoPreviousAction().Detach();
    }
}
BENCHMARK(UndoOnLargestBoard)->Unit(benchmark::kMicrosecond);

static void TextOfLevelWith200Moves(benchmark::State& state) {
    Game game;
    const auto level = game.NewLevel(Grid9, Overlap2Grids);
    level->StartGame(0);
    const std::vector<int> cells = EmptyCells(*level);
    // 200 moves are 100 pairs of filling and emptying, so no cell is left half way through its two
    // turns.
    for (int move = 0; move < 200; ++move) Play(*level, cells, move);
    std::size_t size = 0;
    for (auto _ : state) {
        std::string record = level->Serialize();
        record += level->CommandsExecutor().Serialize();
        size = record.size();
        benchmark::DoNotOptimize(record);
    }
    state.SetLabel(std::to_string(size / 1000) + " kB");
}
BENCHMARK(TextOfLevelWith200Moves)->Unit(benchmark::kMicrosecond);

// With its way to the device.
static void SaveLevelWith200Moves(benchmark::State& state) {
    const auto file = std::filesystem::temp_directory_path() / "bench_sudoku_level";
    Game game;
    engine::files::Preferences preferences(file);
    CampaignGameProgressController progress(preferences, game.ticks, game.versions);
    const auto level = game.NewLevel(Grid9, Overlap2Grids);
    level->StartGame(0);
    progress.StartTrackingProgress(level);
    const std::vector<int> cells = EmptyCells(*level);
    for (int move = 0; move < 200; ++move) Play(*level, cells, move);
    int move = 0;
    for (auto _ : state) {
        state.PauseTiming();
        // A move before each pause gives the save something new. Starting again from 0 fits, since
        // the 200 moves before ended on a complete pair.
        Play(*level, cells, move++);
        state.ResumeTiming();
        // Only what the subscribers do while the event is raised is timed.
        game.ticks.EngineApplicationPause.Raise(true);
    }
    std::filesystem::remove(file);
}
BENCHMARK(SaveLevelWith200Moves)->Unit(benchmark::kMicrosecond)->Iterations(30);
