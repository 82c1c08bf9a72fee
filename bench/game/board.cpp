// What the largest board costs while it is dragged: 153 cells, all of them full of notes.
#include <SDL.h>
#include <benchmark/benchmark.h>

#include "engine/assets/assets.h"
#include "engine/graphics/painter.h"
#include "engine/graphics/screen.h"
#include "game/app/types.h"
#include "game/sudoku/board/board.h"
#include "game/sudoku/level_data/module_config.h"

namespace {

using namespace sudoku;

// Fills every cell with nine notes and then times steps while the whole board is shifted. The
// argument chooses the view: 0 keeps the camera as the board has set it, 1 widens it to show
// everything.
void DrawLargestBoard(benchmark::State& state) {
    // The last argument keeps a driver that the environment already names.
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
    // The benchmark calls this function more than once, but the types are registered only the
    // first time.
    static const bool are_types_known = (app::RegisterTypes(), true);
    engine::assets::Assets assets(CONTENT_FOLDER);
    std::vector<std::shared_ptr<engine::assets::Bundle>> bundles;
    for (const auto& file : std::filesystem::directory_iterator(assets.PackagedFiles() / "BundleResources/bundles"))
        if (file.path().extension() != ".json") bundles.push_back(assets.Open(file.path()));
    const auto config = assets.Resource<level_data::SudokuGameModuleDataProvider>("Configs/Game/SudokuGameModuleConfig");

    engine::scene::World world;
    auto& screen = world.Part<engine::graphics::Screen>();
    if (!are_types_known || !screen.OpenWindow("Board", 1080, 1920)) return state.SkipWithError("no window");
    // Two grids of 81 cells that have 9 in common: 162 - 9 = 153.
    const auto* const entry = config->GetSudokuGameLevelViewTemplateData(
        shapes::SudokuLevelGridType::Grid9, shapes::SudokuLevelGridOverlapType::Overlap2Grids);
    auto& object = *world.Copy(
        dynamic_cast<engine::scene::Template&>(*assets.FindAsset(entry->grid_template_reference.Guid())));
    auto& board = *object.Get<board::SudokuGameLevelView>();
    static const level_data::SudokuPrefilledLevelsDataProvider no_puzzles;
    board.Initialize(std::make_shared<level_data::SudokuGameLevelDataModel>(), no_puzzles, *config);
    auto& camera = world.New("Camera").Add<engine::graphics::Camera>();
    board.ShowOn(camera);
    // Two grids of nine columns that share three are 9 + 9 - 3 = 15 wide, so a view of nine
    // columns has to grow by 15 / 9.
    if (state.range(0)) camera.orthographic_size *= 15.f / 9;
    for (board::SudokuPuzzleCellView* const cell : board.Cells()) {
        cell->SetHighlightedState(false);
        // Comes before the numbers, which are to be nine notes side by side and not one value
        // written over.
        cell->SetDraftState(true);
        for (int note = 1; note <= 9; ++note) cell->SetNumber(note);
    }

    // The clock counts the processor time of all threads of the process, so work done beside the
    // main thread is included.
    double cpu = 0; const double cpu_start = double(std::clock());
    std::vector<double> times;
    for (auto _ : state) {
        // The number of times kept so far serves as the step's number: even steps go to 0, odd
        // ones to 0.1.
        object.SetPosition({times.size() % 2 ? 0.1f : 0, 0});
        const auto start = std::chrono::steady_clock::now();
        world.Step(1 / 60.f);
        cpu = double(std::clock());
        times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    // POSIX clocks count millionths of a second, so 500,000 over 100 steps gives 5 ms a step.
    state.counters["cpu_ms"] = (cpu - cpu_start) / 1000 / double(times.size());
    std::ranges::sort(times);
    state.SetLabel(state.range(0) ? "all of it on the screen" : "nine columns on the screen");
    // The middle one of the sorted times, which a few slow frames hardly move.
    state.counters["median_ms"] = times[times.size() / 2];
    state.counters["draws"] = screen.GetPainter()->DrawCount();
}
BENCHMARK(DrawLargestBoard)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->MinTime(1);

} // namespace
