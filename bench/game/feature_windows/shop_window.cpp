// What the shop's window costs: its opening from the main menu, and a frame while its cards scroll.
#include "game/shop/api/shop_window.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

#include "engine/application/playtest.h"
#include "engine/graphics/driver/painter.h"
#include "engine/graphics/screen.h"
#include "engine/ui/scroll.h"
#include "game/app/api/startup.h"
#include "game/composition/composition.h"
#include "game/sudoku/api/campaign.h"
#include "library/ui_framework/navigation/navigation_manager.h"

namespace {

using engine::application::Application;
using ui_framework::navigation::NavigationManager;

// The main menu in a window that nobody sees, with every frame drawn.
struct Game : engine::application::Playtest {
    Game()
        : Playtest([](Application& application) {
              SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
              if (!application.world.Part<engine::graphics::Screen>().OpenWindow("Shop", 1080, 1920))
                  throw engine::Error("no window");
              composition::Assemble(application);
              composition::Launch(application);
          }) {
        RunUntil([this] { return Get<app::startup::IGameInitializer>().IsFinished(); });
        Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(3);
        Run(2);
        TapOn("StartGame/Play");
        Run(2);
    }

    // Until its cards are drawn.
    void OpenShop() {
        NavigationManager::Current().AddScenario("Shop", shop::ShopWindowScenarioModel{"Benchmark"});
        do Step();
        while (!Sees("Shop/no_ads"));
    }
};

// The first opening of a run of the program loads the window; later ones find it.
void OpenShop(benchmark::State& state) {
    Game game;
    const auto start = std::chrono::steady_clock::now();
    game.OpenShop();
    state.counters["first_ms"] =
        std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
    for (auto _ : state) {
        state.PauseTiming();
        NavigationManager::Current().CompleteCurrentScenario(nullptr);
        game.Run(0.5f);
        state.ResumeTiming();
        game.OpenShop();
    }
}
BENCHMARK(OpenShop)->Iterations(10)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

// The longest category.
void ScrollBoosters(benchmark::State& state) {
    Game game;
    game.OpenShop();
    game.TapOn("Shop/Tabs/Boosters");
    game.Run(1);
    auto& list = *game.Find("Shop/List")->Get<engine::ui::ScrollRect>();
    for (int frame = 0; auto _ : state) {
        list.SetPosition({0, std::abs(++frame % 40 - 20) / 20.f});
        game.Step();
    }
    state.counters["draws"] = game.World().Part<engine::graphics::Screen>().GetPainter()->DrawCount();
}
BENCHMARK(ScrollBoosters)->Iterations(200)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

} // namespace
