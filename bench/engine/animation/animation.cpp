/*
 * Measures what animation adds to a step of the world: looping clips with a player on each object,
 * the start and stop of a single clip, and tweens that run without end. Worlds, clips and players
 * are built before the timed loops.
 */
#include <benchmark/benchmark.h>

#include "engine/animation/clip_player.h"
#include "engine/animation/tween.h"

using namespace engine;
using namespace engine::animation;

// A whole board of cells that show the same short animation.
static void PlayClips(benchmark::State& state) {
    scene::World world;
    const auto clip = std::make_shared<Clip>();
    clip->tracks = {{"scale", Curve({{0, 1}, {0.1f, 1.2f}, {0.3f, 1}})},
                    {"Number rotation", Curve({{0, 0}, {0.3f, 9}})}};
    // The last keys lie at 0.3 seconds, about 30 steps of 0.01. Looping keeps the cells moving for
    // as long as the benchmark runs.
    clip->loops = true;
    clip->OnLoaded();
    std::vector<ClipPlayer*> players;
    for (int i = 0; i < state.range(0); ++i) {
        scene::SceneObject& cell = world.New("cell");
        cell.NewChild("Number");
        players.push_back(&cell.Add<ClipPlayer>());
        players.back()->Add(clip);
        players.back()->Play("");
    }
    for (auto _ : state) world.Step(0.01f);
}
// The run with 0 cells gives the cost of stepping an empty world, to be subtracted from that of
// 441.
BENCHMARK(PlayClips)->Arg(0)->Arg(441)->Unit(benchmark::kMicrosecond);

static void StartClip(benchmark::State& state) {
    scene::World world;
    const auto clip = std::make_shared<Clip>();
    clip->tracks = {{"scale", Curve({{0, 1}, {0.3f, 1}})}, {"y", Curve({{0, 0}, {0.3f, 9}})}};
    clip->OnLoaded();
    auto& player = world.New("cell").Add<ClipPlayer>();
    player.Add(clip);
    for (auto _ : state) {
        player.Play("");
        player.Stop();
        world.Step(0.01f);
    }
}
BENCHMARK(StartClip);

static void RunTweens(benchmark::State& state) {
    scene::World world;
    // A move of 1 second would be over after about 100 steps, so it is repeated forever, there and
    // back.
    for (int i = 0; i < 441; ++i) MoveTo(world.New("cell"), {1, 2}, 1).Repeat(Tween::forever, Tween::Turn::GoBack);
    for (auto _ : state) world.Step(0.01f);
}
BENCHMARK(RunTweens)->Unit(benchmark::kMicrosecond);
