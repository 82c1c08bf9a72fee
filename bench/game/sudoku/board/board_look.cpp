// What a frame costs while the largest board is dragged: 153 cells, all of them full of notes.
#include <SDL.h>
#include <benchmark/benchmark.h>

#include "engine/graphics/driver/painter.h"
#include "engine/graphics/screen.h"
#include "game/app/api/startup.h"
#include "game/composition/composition.h"
#include "game/composition/open_level.h"
#include "game/sudoku/board/board.h"

namespace {

// The benchmark's argument: the camera as the level leaves it, or drawn back to show the whole
// board.
enum Shown { NineColumns, Everything };

void DragLargestBoard(benchmark::State& state) {
    // Has to come before the window is opened. The last argument, 0, keeps a driver that the
    // environment already names.
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
    engine::files::SetDataFolder(std::filesystem::temp_directory_path() / "number_grove_bench");
    engine::application::Application application;
    auto& screen = application.world.Part<engine::graphics::Screen>();
    if (!screen.OpenWindow("Board", 1080, 1920)) return state.SkipWithError("no window");
    composition::Assemble(application);
    composition::Launch(application);
    while (!application.services.Get<app::startup::IGameInitializer>().IsFinished()) application.world.Step(1 / 60.f);
    const auto level = composition::OpenLevel(application, "level_094");
    // 500 steps of a sixtieth of a second make a little over eight seconds of game time.
    for (int i = 0; i < 500; ++i) application.world.Step(1 / 60.f); // the intro

    const sudoku::board::SudokuGameLevelView& board = level->SudokuGameLevelView();
    for (sudoku::board::SudokuPuzzleCellView* const cell : board.Cells()) {
        cell->Clear();
        // Set before the numbers, so that the nine calls below add nine notes instead of each
        // putting in an answer.
        cell->SetDraftState(true);
        for (int note = 1; note <= 9; ++note) cell->SetNumber(note);
    }
    if (state.range() == Everything) {
        // The size of an orthographic camera grows in step with what it shows, so 15 / 9 widens
        // the view from nine columns to fifteen.
        application.world.Part<engine::graphics::Stage>().MainCamera()->orthographic_size *= 15.f / 9;
        board.GetObject().SetPosition({});
    }
    state.SetLabel(std::to_string(board.Cells().size()) +
                   (state.range() == Everything ? " cells in sight" : " cells, nine columns in sight"));

    std::vector<double> times;
    for (auto _ : state) {
        // The count of frames so far gives the direction: -0.1 for the first, +0.1 for the second,
        // and so on. The board moves in every frame but never drifts away.
        board.GetObject().SetPosition(board.GetObject().Position() +
                                      engine::Vector3(times.size() % 2 ? 0.1f : -0.1f, 0));
        // Started after the move, so the counters tell of the step alone, while the benchmark's
        // own time has both.
        const auto start = std::chrono::steady_clock::now();
        application.world.Step(1 / 60.f);
        times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    std::ranges::sort(times);
    state.counters["median_ms"] = times[times.size() / 2];
    state.counters["draws"] = screen.GetPainter()->DrawCount();
}
BENCHMARK(DragLargestBoard)->Arg(NineColumns)->Arg(Everything)->Unit(benchmark::kMillisecond)->MinTime(1);

} // namespace
