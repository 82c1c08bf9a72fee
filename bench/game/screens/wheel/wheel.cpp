#include <benchmark/benchmark.h>

#include "engine/application/playtest.h"
#include "engine/base/log.h"
#include "engine/graphics/screen.h"
#include "game/app/api/startup.h"
#include "game/composition/composition.h"
#include "game/sudoku/api/campaign.h"
#include "library/ui_framework/navigation/navigation_manager.h"

// A whole turn of the wheel over the main menu, up to the prize's confetti; every frame is drawn.
static void TurnTheWheel(benchmark::State& state) {
    using namespace engine;
    const LogCapture quiet;
    application::Playtest game([](application::Application& program) {
        composition::Assemble(program);
        composition::Launch(program);
    });
    game.RunUntil([&] { return game.Get<app::startup::IGameInitializer>().IsFinished(); });
    game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(13);
    game.Run(2);
    game.TapOn("StartGame/Play");
    game.Run(2);
    // Whatever the menu has put over itself goes first.
    auto& navigation = ui_framework::navigation::NavigationManager::Current();
    for (int i = 0; i < 10 && navigation.CurrentScenario()->ScenarioToken() != "MainMenu"; ++i) {
        game.PressBack();
        game.Run(1);
    }
    game.TapOn("MainMenu/DailySpin");
    game.Run(1);
    if (!game.Sees("DailySpin/Free") || !game.TakePicture()) return state.SkipWithError("the wheel can't be drawn");
    game.World().Part<graphics::Screen>().is_drawn = true;
    game.Run(0.1f);
    game.TapOn("DailySpin/Free");

    std::vector<double> frames;
    for (auto _ : state) {
        const auto begin = std::chrono::steady_clock::now();
        game.Step();
        frames.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count());
    }
    std::ranges::sort(frames);
    state.counters["median_ms"] = frames[frames.size() / 2];
    state.counters["longest_ms"] = frames.back();
}
BENCHMARK(TurnTheWheel)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(8 * 64);
