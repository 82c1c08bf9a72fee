// What the puzzle screen costs with the largest board: its frames, its opening, and a player who only thinks.
#include <SDL.h>
#include <benchmark/benchmark.h>

#include "engine/application/playtest.h"
#include "engine/graphics/driver/painter.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "game/app/api/startup.h"
#include "game/composition/composition.h"
#include "game/screens/puzzle/game_scenario.h"
#include "game/sudoku/board/board.h"
#include "library/ui_framework/navigation/navigation_manager.h"
#include "tests/game/without_lessons.h"

namespace {

using engine::application::Application;
using Clock = std::chrono::steady_clock;

constexpr int largest_level = 93;

double MillisecondsSince(Clock::time_point start) {
    return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
}

// The game in a window that nobody sees, with every frame drawn and timed.
struct Game : engine::application::Playtest {
    Game()
        : Playtest([](Application& application) {
              SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
              if (!application.world.Part<engine::graphics::Screen>().OpenWindow("Puzzle", 1080, 1920))
                  throw engine::Error("no window");
              composition::Assemble(application);
              WithoutLessons(application);
              composition::Launch(application);
          }) {
        RunUntil([this] { return Get<app::startup::IGameInitializer>().IsFinished(); });
        Run(1);
        Get<tutorial::simple::ITutorialsFacade>().SetTutorialPassed("GridOverlap");
    }

    // Until the board is drawn; its intro follows.
    void Play(int level_index) {
        using namespace sudoku::campaign;
        const auto flow = Get<IGameFlowModuleFacade>().CreateGameFlowController(
            GameModeType::Campaign, Get<ICampaignGameModeFacade>().Levels()[level_index].id, level_index);
        ui_framework::navigation::NavigationManager::Current().CompleteCurrentScenario(
            nullptr, "Game", screens::GameWindowScenarioModel{flow});
        do Step();
        while (!Sees("Game/Tray/1") || !Sees("Cell 0"));
    }
    void WaitForBoard() {
        RunUntil([this] { return !Level().IsPauseToken().Value(); });
    }
    sudoku::level::ISudokuGameLevelController& Level() {
        return *Get<screens::puzzle::GameWindowScenario>().SudokuGameLevelController();
    }

    void TimeFrames(int count) {
        for (int frame = 0; frame < count; ++frame) {
            const auto start = Clock::now();
            Step();
            times.push_back(MillisecondsSince(start));
        }
    }
    void Report(benchmark::State& state) {
        std::ranges::sort(times);
        state.counters["median_ms"] = times[times.size() / 2];
        state.counters["99th_ms"] = times[times.size() * 99 / 100];
        state.counters["longest_ms"] = times.back();
        state.counters["draws"] = World().Part<engine::graphics::Screen>().GetPainter()->DrawCount();
    }
    std::vector<double> times;
};

// From the first number to the last, three a second, with the autosaves of that time.
void SolveLargestBoard(benchmark::State& state) {
    Game game;
    game.Play(largest_level);
    game.WaitForBoard();
    auto& input = game.World().Part<engine::input::Input>();
    for (auto _ : state)
        for (auto* const cell : game.Level().SudokuGameLevelView().Cells()) {
            if (cell->IsFilled()) continue;
            game.Level().SelectCell(cell);
            game.TimeFrames(8);
            input.Press(game.PlaceOf(*game.Find("Game/Tray/" + engine::ToText(cell->TargetNumber()))));
            game.TimeFrames(4);
            input.Release();
            game.TimeFrames(1);
            if (!cell->IsFilled()) return state.SkipWithError("a number took more than one frame");
            game.TimeFrames(8);
        }
    game.Report(state);
}
BENCHMARK(SolveLargestBoard)->Iterations(1)->Unit(benchmark::kSecond);

// The worst case: all of it moves, and its 153 cells are full of notes.
void DragLargestBoard(benchmark::State& state) {
    Game game;
    game.Play(largest_level);
    game.WaitForBoard();
    const sudoku::board::SudokuGameLevelView& board = game.Level().SudokuGameLevelView();
    for (auto* const cell : board.Cells()) {
        cell->Clear();
        cell->SetDraftState(true);
        for (int note = 1; note <= 9; ++note) cell->SetNumber(note);
    }
    for (float way = 0.1f; auto _ : state) {
        board.GetObject().SetPosition(board.GetObject().Position() + engine::Vector3(way = -way, 0));
        game.TimeFrames(1);
    }
    game.Report(state);
}
BENCHMARK(DragLargestBoard)->Iterations(200)->Unit(benchmark::kMillisecond);

// The first level of a run of the program loads the window; later ones find it.
void FromPlayToBoard(benchmark::State& state) {
    Game game;
    const auto start = Clock::now();
    game.Play(largest_level);
    state.counters["first_ms"] = MillisecondsSince(start);
    for (auto _ : state) {
        state.PauseTiming();
        game.WaitForBoard();
        state.ResumeTiming();
        game.Play(largest_level);
    }
}
BENCHMARK(FromPlayToBoard)->Iterations(3)->Unit(benchmark::kMillisecond)->UseRealTime();

// From a few seconds after the last touch.
engine::Task<> MeasureAndQuit(engine::scene::World& world, benchmark::State& state) {
    co_await engine::RealSeconds(3);
    const auto start = Clock::now();
    const std::clock_t used = std::clock();
    co_await engine::RealSeconds(8);
    state.counters["percent_of_a_core"] =
        100 * (double(std::clock() - used) * 1000 / CLOCKS_PER_SEC) / MillisecondsSince(start);
    world.Quit();
}

// In the program's own loop and on the real clock; the driver's threads count too.
void PlayerThinks(benchmark::State& state) {
    Game game;
    game.Play(int(state.range()));
    game.WaitForBoard();
    engine::Clock::Set({});
    game.Level().TimerController().Restart(engine::TimeSpan::Seconds(600));
    MeasureAndQuit(game.World(), state).Detach();
    for (auto _ : state) game.Program().Run();
}
BENCHMARK(PlayerThinks)->Arg(13)->Arg(largest_level)->Iterations(1)->Unit(benchmark::kSecond);

} // namespace
