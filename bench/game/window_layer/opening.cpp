#include <benchmark/benchmark.h>

#include "engine/application/playtest.h"
#include "engine/ui/canvas.h"
#include "game/composition/composition.h"
#include "library/ui_framework/navigation/navigation_manager.h"

using ui_framework::navigation::NavigationManager;

// From the request to the first frame that shows the window, without the drawing: the first window of all, whose bundle
// is still to be loaded.
static void OpenTheFirstWindow(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        {
            engine::application::Playtest play([](engine::application::Application& application) {
                composition::Assemble(application);
                composition::Launch(application);
            });
            play.Run(5);
            state.ResumeTiming();
            NavigationManager::Current().AddScenario("ComingSoon");
            const auto is_seen = [&] {
                const auto* const window = play.Find("ComingSoon");
                return window && window->Get<engine::ui::CanvasGroup>()->alpha > 0;
            };
            int frames = 0;
            for (; !is_seen() && frames < 100; ++frames) play.Step();
            state.counters["frames"] = frames;
            state.PauseTiming();
        }
        state.ResumeTiming();
    }
}
BENCHMARK(OpenTheFirstWindow)->Iterations(5)->Unit(benchmark::kMillisecond);
