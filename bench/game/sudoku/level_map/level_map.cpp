/*
 * Plays the real game through Playtest and times every frame while a finger scrolls the saga map
 * from its start to its last level. The setup brings the game to the main menu and checks that the
 * map can be drawn; then input is fed in stroke by stroke, with one step of the game after each
 * change. The benchmark runs once undrawn and once drawn, and reports the spread of the frame
 * times.
 */
#include <benchmark/benchmark.h>

#include "bench/game/main_menu.h"
#include "engine/application/playtest.h"
#include "engine/base/log.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "game/app/api/startup.h"
#include "game/composition/composition.h"
#include "game/sudoku/api/campaign.h"
#include "tests/game/without_lessons.h"

namespace sudoku::level_map {
namespace {

using namespace engine;

// A finger drags the map from the first location to the last, under the main menu. Undrawn, the longest
// frame is what loading a location costs.
void DragOverAllLocations(benchmark::State& state) {
    const LogCapture quiet;
    application::Playtest game([](application::Application& program) {
        composition::Assemble(program);
        WithoutLessons(program);
        composition::Launch(program);
    });
    game.RunUntil([&] { return game.Get<app::startup::IGameInitializer>().IsFinished(); });
    // A new player would be led past the menu.
    game.Get<campaign::ICampaignGameModeFacade>().ResetToLevel(8);
    game.Run(2);
    game.TapOn("StartGame/Play");
    game.Run(2);
    GoBackToMainMenu(game);
    auto& screen = game.World().Part<graphics::Screen>();
    // The picture is taken in both variants, before drawing is switched off, so the undrawn run
    // also stops where the map can't be drawn.
    if (!game.Sees("SagaMap") || !game.TakePicture()) return state.SkipWithError("the map can't be drawn");
    screen.is_drawn = state.range(0) != 0;

    auto& input = game.World().Part<input::Input>();
    std::vector<double> frames;
    const auto frame = [&] {
        const auto begin = std::chrono::steady_clock::now();
        game.Step();
        frames.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count());
    };
    for (auto _ : state) {
        // A stroke has 22 frames: one for the press, 20 for the moves from 1450 down to 500 in
        // steps of 50, and one for the release. 52 strokes make 1144 frames.
        for (int stroke = 0; stroke < 52; ++stroke) {
            input.Press({540, 1500});
            frame();
            for (float y = 1450; y >= 500; y -= 50) {
                input.Move({540, y});
                frame();
            }
            input.Release();
            frame();
        }
    }
    // A drag that stops short would have loaded fewer locations, and its times would look better
    // than they are.
    if (!game.Sees("SagaMap/Level300")) return state.SkipWithError("the last level was not reached");
    std::ranges::sort(frames);
    state.counters["median_ms"] = frames[frames.size() / 2];
    // Of 1144 sorted frames this is number 1132, counted from 0, so 11 frames come after it.
    state.counters["99_of_100_ms"] = frames[frames.size() * 99 / 100];
    state.counters["longest_ms"] = frames.back();
}
// A single iteration, because the map stands at its end afterwards and a second pass would find no
// further locations.
BENCHMARK(DragOverAllLocations)
    ->ArgName("drawn")
    ->Arg(0)
    ->Arg(1)
    ->Unit(benchmark::kSecond)
    ->UseRealTime()
    ->Iterations(1);

} // namespace
} // namespace sudoku::level_map
