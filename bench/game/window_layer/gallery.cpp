/*
 * Times the gallery window, built from the content folder, in three situations: whole frames with
 * a screen, opening it, and standing still without a screen. Each benchmark has its own content
 * and world, copies the gallery's template into that world and advances it by 1/64 of a second per
 * step.
 */
#include <benchmark/benchmark.h>

#include "engine/graphics/screen.h"
#include "engine/ui/graphic.h"
#include "tests/game/window_layer/built_content.h"

namespace window_layer {
namespace {

using namespace engine;
using namespace engine::ui;

// The whole frame on a phone's screen, drawn without a graphics card when there is none.
void DrawGallery(benchmark::State& state) {
    BuiltContent content(CONTENT_FOLDER);
    scene::World world;
    auto& screen = world.Part<graphics::Screen>();
    if (!screen.OpenWindow("gallery", 1080, 1920)) return state.SkipWithError("there is no graphics driver");
    world.Copy(*content.Find("templates/gallery/gallery"));
    // 30 steps are almost half a second of the world's time, so the work of the first frames is
    // over before the timing starts.
    for (int i = 0; i < 30; ++i) world.Step(1 / 64.f);
    for (auto _ : state) world.Step(1 / 64.f);
}
// Real time also covers waiting for the graphics driver, which the processor time of this thread
// would leave out.
BENCHMARK(DrawGallery)->Unit(benchmark::kMillisecond)->UseRealTime();

// Copied, laid out and ready to draw.
void OpenGallery(benchmark::State& state) {
    BuiltContent content(CONTENT_FOLDER);
    scene::World world;
    // Found once, before the loop, so that the search is not part of opening.
    const auto gallery = content.Find("templates/gallery/gallery");
    for (auto _ : state) {
        scene::SceneObject* const window = world.Copy(*gallery);
        world.Step(1 / 64.f);
        // No screen is opened here, so the shapes are asked for directly to have their cost
        // counted.
        for (Graphic* const graphic : window->FindAll<Graphic>()) graphic->Shape();
        state.PauseTiming();
        // The old window goes off the clock, with a step after it, so that windows don't pile up
        // and slow down later iterations.
        window->Destroy();
        world.Step(1 / 64.f);
        state.ResumeTiming();
    }
}
BENCHMARK(OpenGallery)->Unit(benchmark::kMillisecond);

// Nothing changes and nothing is drawn.
void GalleryAtRest(benchmark::State& state) {
    BuiltContent content(CONTENT_FOLDER);
    scene::World world;
    world.Copy(*content.Find("templates/gallery/gallery"));
    for (int i = 0; i < 30; ++i) world.Step(1 / 64.f);
    for (auto _ : state) world.Step(1 / 64.f);
}
BENCHMARK(GalleryAtRest)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace window_layer
