// What sound costs: the mixing, the wait for a tap's sound, and the music's memory and loading.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "engine/application/playtest.h"
#include "engine/assets/assets.h"
#include "engine/audio/output.h"
#include "engine/input/input.h"
#include "game/app/api/startup.h"
#include "game/composition/composition.h"
#include "game/sound/api/sound_manager.h"
#include "tests/game/without_lessons.h"

namespace {

using engine::application::Application;
using engine::audio::Output;

struct Game : engine::application::Playtest {
    Game()
        : Playtest([](Application& application) {
              application.world.Part<Output>().Listen();
              composition::Assemble(application);
              WithoutLessons(application);
              composition::Launch(application);
          }) {
        RunUntil([this] { return Get<app::startup::IGameInitializer>().IsFinished(); });
        Run(2);
    }
};

// Whole frames, while two pieces cross and six effects ring: more than the game ever plays.
void Mixing(benchmark::State& state) {
    Game game;
    int pieces = 1, effects = 0;
    for (const auto& [guid, entry] : game.Get<sound::ISoundManager>().AudioClipLoadState()) {
        if (entry.clip->Length() > 10 ? ++pieces > 2 : ++effects > 6) continue;
        auto& source = game.World().New("Sound").Add<engine::audio::Source>();
        source.SetClip(entry.clip);
        source.loops = true;
        source.Play();
    }
    const std::clock_t start = std::clock();
    for (auto _ : state) game.Run(1);
    state.counters["percent_of_a_core"] =
        100. * double(std::clock() - start) / CLOCKS_PER_SEC / double(state.iterations());
}
BENCHMARK(Mixing)->Iterations(60)->Unit(benchmark::kMillisecond);

// From the lifted finger to the first sample that is heard, in the time of the sound. Speakers add their own.
void TapToSound(benchmark::State& state) {
    for (auto _ : state) {
        Game game;
        game.Get<sound::ISoundManager>().SetIsMusicEnabled(false);
        auto& input = game.World().Part<engine::input::Input>();
        input.Press(game.PlaceOf(*game.Find("StartGame/Play")));
        game.Run(0.5f);
        input.Release();
        std::vector<float> heard;
        for (int frame = 0; frame < 16; ++frame) {
            game.Step();
            std::ranges::copy(game.World().Part<Output>().Heard(), std::back_inserter(heard));
        }
        const auto first = std::ranges::find_if(heard, [](float sample) { return std::abs(sample) > 0.005f; });
        state.counters["wait_ms"] = 1000. * double(first - heard.begin()) / 2 / Output::rate;
    }
}
BENCHMARK(TapToSound)->Iterations(1)->Unit(benchmark::kMillisecond);

// All that the music adds to the start: opening its bundle, and making every piece ready.
void LoadingMusic(benchmark::State& state) {
    Game game;
    const auto& bundle = game.Get<sound::SoundBundlesProvider>().music.bundle;
    const auto file = std::filesystem::path(CONTENT_FOLDER) / "BundleResources/bundles" /
                      bundles::references::GetBundleDetails(bundle)->hash;
    const auto in_use = [] { return double(mallinfo2().uordblks + mallinfo2().hblkhd) / 1e6; };
    for (auto _ : state) {
        engine::assets::Assets assets(CONTENT_FOLDER);
        const double before = in_use();
        const auto opened = assets.Open(file);
        std::vector<std::shared_ptr<engine::Asset>> loaded;
        for (const std::string& guid : opened->AssetGuids()) loaded.push_back(opened->Load(guid));
        state.counters["heap_megabytes"] = in_use() - before;
    }
    state.counters["file_megabytes"] = double(std::filesystem::file_size(file)) / 1e6;
}
BENCHMARK(LoadingMusic)->Iterations(10)->Unit(benchmark::kMillisecond);

} // namespace
