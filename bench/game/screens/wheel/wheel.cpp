#include <benchmark/benchmark.h>

#include <ctime>

#include "bench/game/main_menu.h"
#include "engine/application/playtest.h"
#include "engine/base/log.h"
#include "engine/graphics/screen.h"
#include "game/app/api/startup.h"
#include "game/composition/composition.h"
#include "game/sudoku/api/campaign.h"
#include "tests/game/without_lessons.h"

// Draws frames until the condition holds. The processor's time, which is that of all threads of the software renderer
// together, can be compared on a busy machine too.
static void MeasureFrames(benchmark::State& state, const std::string& name, engine::application::Playtest& game,
                          const std::function<bool(std::size_t frames)>& is_over) {
    std::vector<double> frames;
    const std::clock_t processor = std::clock();
    do {
        const auto begin = std::chrono::steady_clock::now();
        game.Step();
        frames.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count());
    } while (!is_over(frames.size()));
    std::ranges::sort(frames);
    state.counters[name + "_cpu_ms"] =
        1000. * double(std::clock() - processor) / CLOCKS_PER_SEC / double(frames.size());
    state.counters[name + "_median_ms"] = frames[frames.size() / 2];
    state.counters[name + "_longest_ms"] = frames.back();
}

// The bare main menu, a whole turn of the wheel over it, and the first second of the prize with its confetti.
static void TurnTheWheel(benchmark::State& state) {
    using namespace engine;
    const LogCapture quiet;
    application::Playtest game([](application::Application& program) {
        composition::Assemble(program);
        WithoutLessons(program);
        composition::Launch(program);
    });
    game.RunUntil([&] { return game.Get<app::startup::IGameInitializer>().IsFinished(); });
    game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(13);
    game.Run(2);
    game.TapOn("StartGame/Play");
    game.Run(2);
    GoBackToMainMenu(game);
    if (!game.TakePicture()) return state.SkipWithError("nothing can be drawn");
    game.World().Part<graphics::Screen>().is_drawn = true;
    game.Run(0.1f);

    const auto after_a_second = [](std::size_t frames) { return frames == 64; };
    for (auto _ : state) {
        MeasureFrames(state, "menu", game, after_a_second);
        game.TapOn("MainMenu/DailySpin");
        game.Run(1);
        game.TapOn("DailySpin/Free");
        MeasureFrames(state, "turn", game, [&](std::size_t) { return game.Sees("DailySpin/Award"); });
        MeasureFrames(state, "prize", game, after_a_second);
    }
}
BENCHMARK(TurnTheWheel)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);
