/*
 * Times single frames of the main menu, once bare and once with coins flying over it. The game is
 * first launched and led to the menu, and only then is drawing switched on. Each pass of the loop
 * sees to it that a flight is under way, takes one step and notes how long that took; the median
 * and the longest become counters.
 */
#include <benchmark/benchmark.h>

#include "engine/application/playtest.h"
#include "engine/base/log.h"
#include "engine/graphics/screen.h"
#include "game/app/api/startup.h"
#include "game/composition/composition.h"
#include "game/render/api/dynamic_effects.h"
#include "game/render/flights/movers.h"
#include "game/sudoku/api/campaign.h"
#include "tests/game/without_lessons.h"

namespace render {
namespace {

using namespace engine;

// The main menu over its swaying, lit map, with so many coins in the air; every frame is drawn.
void MainMenuWithEffects(benchmark::State& state) {
    const LogCapture quiet;
    application::Playtest game([](application::Application& program) {
        composition::Assemble(program);
        WithoutLessons(program);
        composition::Launch(program);
    });
    game.RunUntil([&] { return game.Get<app::startup::IGameInitializer>().IsFinished(); });
    // A new player would be led past the menu.
    game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(8);
    game.Run(2);
    game.TapOn("StartGame/Play");
    game.Run(2);
    if (!game.Sees("SagaMap") || !game.TakePicture()) return state.SkipWithError("the menu can't be drawn");
    game.World().Part<graphics::Screen>().is_drawn = true;
    // Keeps the first frames after the switch out of the timing.
    game.Run(0.1f);

    Task<> flight;
    std::vector<double> frames;
    for (auto _ : state) {
        // Taken before a flight is started, so the cost of starting one falls into that frame's
        // time.
        const auto begin = std::chrono::steady_clock::now();
        // The next flight waits for the last to be done; with the argument 0 none is started.
        if (state.range(0) > 0 && flight.IsDone())
            flight = game.Get<IDynamicEffectsManager>().PlayEffect(
                std::make_shared<UiParticlesFlightDynamicEffectController>("profile.coins", "MainMenu", "gifts",
                                                                           "profile.coins", "50"));
        // Looked up again in each frame, since either the canvas or the mover may be missing. The
        // bursts then get the benchmark's argument as their number.
        if (auto* const canvas = game.World().FindRoot("UiParticlesEffectCanvas"))
            if (auto* const mover = canvas->Find<MoveParticlesComponent>())
                mover->particle_system->bursts = {{0, int(state.range(0))}};
        game.Step();
        frames.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count());
    }
    std::ranges::sort(frames);
    // Of 300 sorted frames this is the one at index 150, the upper of the two in the middle.
    state.counters["median_ms"] = frames[frames.size() / 2];
    state.counters["longest_ms"] = frames.back();
}
BENCHMARK(MainMenuWithEffects)->Arg(0)->Arg(50)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(300);

} // namespace
} // namespace render
