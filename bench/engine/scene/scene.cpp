/*
 * Times the basic work of a scene without a window: copying a large pattern, stepping a world of
 * updating objects, stepping one whose objects are switched off, and raising an event. The copying
 * and updating cases share one pattern of 3061 objects, the board itself and 153 times 20 below
 * it.
 */
#include <benchmark/benchmark.h>

#include "engine/base/event.h"
#include "engine/scene/world.h"

namespace engine::scene {
namespace {

// Has plain values, a string and a reference to another component, so that a copy has more than
// numbers to carry over.
struct Tile : Component {
    Color color;
    float size = 1;
    Ref<Component> label;
    std::string text;
    static void Describe(auto& type) {
        type.Field("color", &Tile::color);
        type.Field("size", &Tile::size);
        type.Field("label", &Tile::label);
        type.Field("text", &Tile::text);
    }
};
// Does next to nothing in its Update, so that the steps show the cost of reaching the components.
struct Moving : Component {
    float angle = 0;
    void Update(float seconds) override { angle += seconds; }
};

// As many objects as the largest board has: 153 cells of 20 objects each.
std::unique_ptr<SceneObject> Board() {
    auto board = World::NewPattern("board");
    for (int i = 0; i < 153; ++i) {
        SceneObject& cell = board->NewChild("cell");
        auto& tile = cell.Add<Tile>();
        cell.Add<Moving>();
        for (int j = 0; j < 19; ++j) {
            auto& label = cell.NewChild("label").Add<Tile>();
            label.text = "5";
            // Each label replaces the one before, so the cell's tile ends up referring to its
            // 19th.
            tile.label = label;
        }
    }
    return board;
}

void CopyBoard(benchmark::State& state) {
    World world;
    const auto board = Board();
    for (auto _ : state) {
        SceneObject& copy = world.Copy(*board);
        // Only the copying is timed. Removing the copy each time keeps the world from growing with
        // the iterations.
        state.PauseTiming();
        copy.Destroy();
        world.Step(0.01f);
        state.ResumeTiming();
    }
}
BENCHMARK(CopyBoard)->Unit(benchmark::kMillisecond);

void UpdateBoard(benchmark::State& state) {
    World world;
    world.Copy(*Board());
    for (auto _ : state) world.Step(0.01f);
}
BENCHMARK(UpdateBoard)->Unit(benchmark::kMicrosecond);

void SleepingObjects(benchmark::State& state) {
    World world;
    SceneObject& parent = world.New("sleepers");
    for (int i = 0; i < 15000; ++i) parent.NewChild("sleeper").Add<Moving>();
    // Only the parent is switched off. The step after it keeps the cost of that change out of the
    // loop.
    parent.SetActive(false);
    world.Step(0.01f);
    for (auto _ : state) world.Step(0.01f);
}
BENCHMARK(SleepingObjects)->Unit(benchmark::kMicrosecond);

void RaiseToTenListeners(benchmark::State& state) {
    Event<int> event;
    Subscriptions subscriptions;
    int sum = 0;
    for (int i = 0; i < 10; ++i) subscriptions += event.Subscribe([&sum](int value) { sum += value; });
    for (auto _ : state) event.Raise(1);
    // Uses the sum, so that the compiler cannot drop the additions.
    benchmark::DoNotOptimize(sum);
}
BENCHMARK(RaiseToTenListeners);

} // namespace
} // namespace engine::scene
