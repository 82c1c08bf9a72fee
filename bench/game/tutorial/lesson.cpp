// What the frames of a tutorial step cost: masks and a moving hand over the puzzle screen, from its first frame on.
#include <SDL.h>
#include <benchmark/benchmark.h>

#include "engine/application/playtest.h"
#include "engine/graphics/screen.h"
#include "game/composition/composition.h"
#include "game/tutorial/steps/visual_controller.h"
#include "tests/game/without_lessons.h"

namespace {

using namespace tutorial::views;

// Starts the whole game in a window of its own, opens a level and then times one frame per
// iteration while the tutorial step is shown. Both kinds of masks go through the same path, so
// their figures can be compared.
void Step(benchmark::State& state, TutorialGraphMaskType masks) {
    engine::application::Playtest game([](engine::application::Application& application) {
        // The final 0 keeps a driver that is already set in the environment. This has to come
        // before the window is opened, since SDL reads the variable when its video part starts.
        SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
        if (!application.world.Part<engine::graphics::Screen>().OpenWindow("Lesson", 1080, 1920))
            throw engine::Error("no window");
        composition::Assemble(application);
        WithoutLessons(application);
        composition::Launch(application);
    });
    game.RunUntil([&] { return game.Get<app::startup::IGameInitializer>().IsFinished(); });
    game.Run(1);
    game.TapOn("StartGame/Play");
    game.Run(3);

    // The hand travels between the two masked elements, from Number2 to Timer. Looping keeps it
    // moving, so late frames still have work to do.
    const TutorialVisualStepConfig config{
        .blackout = true,
        .mask_type = masks,
        .masked_elements = {{MaskElementShape::SquareRounded, "Number2"}, {MaskElementShape::Circle, "Timer"}},
        .show_hand = true,
        .hand_config = {.touch_element_id = "Number2"},
        .move_hand = true,
        .move_config = {.to_element_id = "Timer", .speed = 8, .looping = true},
        .show_message_box = true,
        .message_box_config = {.parent_element_id = "Boosters", .message_text_localization_key = "Tutorials/Row"},
        .skip_steps = true};
    std::vector<double> times, processor_times;
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        const std::clock_t processor_start = std::clock();
        // No times are stored yet only in the first iteration, so adding the step counts towards
        // the first frame. The task is detached because the loop goes on stepping the game instead
        // of waiting for the step to end.
        if (times.empty())
            game.Get<tutorial::steps::TutorialGraphVisualController>()
                .AddStep(window_layer::WindowType::Game, game.Find("Game"), config)
                .Detach();
        game.Step();
        times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
        // Clock ticks become milliseconds: with 1,000,000 ticks a second, 16,000 ticks are 16 ms.
        processor_times.push_back(1000.0 * double(std::clock() - processor_start) / CLOCKS_PER_SEC);
    }
    // Of all threads together, the driver's included. These hold on a busy machine, too.
    state.counters["longest_processor_ms"] = std::ranges::max(processor_times);
    state.counters["frames_over_16_processor_ms"] =
        double(std::ranges::count_if(processor_times, [](double time) { return time > 16; }));
    // With 300 frames the median is at index 150 and the 99th percentile at index 297, which
    // leaves two longer frames after it.
    std::ranges::sort(times);
    state.counters["median_ms"] = times[times.size() / 2];
    state.counters["99th_ms"] = times[times.size() * 99 / 100];
    state.counters["longest_ms"] = times.back();
}
// The fixed count keeps the weight of the costly first frame the same for both masks, and spares
// the repeated starts of the game with which the library would otherwise look for a count.
BENCHMARK_CAPTURE(Step, hard_masks, TutorialGraphMaskType::Hard)->Iterations(300)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Step, soft_masks, TutorialGraphMaskType::Soft)->Iterations(300)->Unit(benchmark::kMillisecond);

} // namespace
