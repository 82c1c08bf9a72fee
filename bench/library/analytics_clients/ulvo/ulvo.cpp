// What the collector's client costs the frame, with real files and real threads. A frame has 16.7 ms.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <thread>

#include "engine/base/base64.h"
#include "engine/device/device.h"
#include "engine/scene/world.h"
#include "library/analytics_clients/ulvo/module/builder.h"
#include "stand_ins/collector/collector.h"

namespace ulvo {
namespace {

using engine::device::Reachability;
using stand_ins::collector::Collector;
using Stopwatch = std::chrono::steady_clock;

// The values run from 0 for parameter_0 to 23 * 37 = 851 for parameter_23.
engine::Dictionary EndOfALevel() {
    engine::Dictionary parameters;
    for (int i = 0; i < 24; ++i) parameters.Append("parameter_" + engine::ToText(i), i * 37);
    return parameters;
}

double Milliseconds(const std::function<void()>& work) {
    const auto start = Stopwatch::now();
    work();
    return std::chrono::duration<double, std::milli>(Stopwatch::now() - start).count();
}

// It has been offline for so long that its queue is full, mostly of small events.
struct Device {
    // The folder and the reachability are set before the client is built, so it starts offline and
    // on its own files. 100 frames of 0.01 s give it one second to settle before the 30,000 events
    // arrive, and the forced save puts them on disk for the benchmarks to start from.
    Device() {
        engine::files::SetDataFolder(folder);
        engine::device::SetReachability(Reachability::None);
        Start();
        Frames(100);
        for (int i = 0; i < 30'000; ++i) client->LogEvent("button", {{"name", "play"}});
        client->ForceSaveEvents();
    }
    // The client goes first, then the jobs still under way finish, and only then is the folder
    // removed. In another order a job could still be writing into a folder that is being deleted.
    ~Device() {
        client = nullptr;
        engine::Waits::FinishJobs();
        std::filesystem::remove_all(folder);
    }
    // Also called for a restart: the folder and the preferences stay, so a new client finds what
    // the one before it has saved.
    void Start() {
        client = UlvoClientBuilder()
                     .SetAppId("grove")
                     .SetAppVersion("1")
                     .SetPreferences(preferences)
                     .SetSettings({.server_url_live = Collector::address,
                                   .queue_key = {secret.substr(0, 24)},
                                   .signing_secret = {engine::ToBase64(secret)}})
                     .Build();
        client->SetSharingDeviceId("shared");
    }
    // Answers with the longest.
    double Frames(int count, float seconds = 0.01f) {
        // Only the step itself is timed. The sleep of 2 ms after it gives the background threads
        // real time to work, while the parameter sets how much time passes in the world: 50 frames
        // of 0.25 s are 12.5 s there.
        double longest = 0;
        for (int frame = 0; frame < count; ++frame) {
            longest = std::max(longest, Milliseconds([&] { world.Step(seconds); }));
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        return longest;
    }

    // The process id keeps two runs at the same time apart. Members are initialised in the order
    // of their declaration, so the folder must stay before the preferences and the collector,
    // which are made from it.
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("number_grove_ulvo_" + engine::ToText(getpid()));
    // The client and the collector must start from the same value: the collector gets these 32
    // characters as they are, the client gets them in Base64.
    const std::string secret = std::string(32, char('a' + getpid() % 26));
    engine::files::Preferences preferences{folder / "preferences"};
    engine::scene::World world;
    Collector collector{secret, {.folder = folder, .records = 100}};
    engine::net::InProcessHost host = collector.Listen();
    std::shared_ptr<IUlvoClient> client;
};

// The time of an iteration is that of its longest frame.
void LongestFrame(benchmark::State& state, const std::function<double()>& iteration) {
    double worst = 0;
    for (auto _ : state) {
        const double longest = iteration();
        // The library expects seconds, so 16.7 ms are passed on as 0.0167. The value counts only
        // for benchmarks registered with UseManualTime().
        state.SetIterationTime(longest / 1000);
        worst = std::max(worst, longest);
    }
    state.counters["worst_ms"] = worst;
}

void WhileAFullQueueIsSaved(benchmark::State& state) {
    Device device;
    LongestFrame(state, [&] {
        // One new event changes the full queue, and 12.5 s of the world's time follow in which the
        // client can save it.
        device.client->LogEvent("level_end", EndOfALevel());
        return device.Frames(50, 0.25f);
    });
    state.counters["file_MiB"] = double(std::filesystem::file_size(device.folder / "UMD.bin")) / (1 << 20);
}

void WhileAFullQueueIsLoaded(benchmark::State& state) {
    Device device;
    LongestFrame(state, [&] {
        // The old client is released before the new one is built, so two never work on the same
        // files. Its end is not timed.
        device.client = nullptr;
        // Building happens within one frame of a game, so it competes with the 200 frames after it
        // for the longest.
        const double building = Milliseconds([&] { device.Start(); });
        return std::max(building, device.Frames(200));
    });
}

// The stand-in's share is part of it.
void WhileAHundredEventsAreSent(benchmark::State& state) {
    Device device;
    // Only now, since the constructor needs the device offline to fill the queue.
    engine::device::SetReachability(Reachability::LocalNetwork);
    LongestFrame(state, [&] { return device.Frames(4, 0.25f); });
}

// No frame follows this one.
void SavingAFullQueueWhenThePlayerLeaves(benchmark::State& state) {
    Device device;
    for (auto _ : state) {
        // A new event before each save, so that there is always something unsaved.
        device.client->LogEvent("button");
        device.client->ForceSaveEvents();
    }
}

void LoggingTheEndOfALevel(benchmark::State& state) {
    Device device;
    const engine::Dictionary parameters = EndOfALevel();
    for (auto _ : state) device.client->LogEvent("level_end", parameters);
}

BENCHMARK(WhileAFullQueueIsSaved)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(30);
BENCHMARK(WhileAFullQueueIsLoaded)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(5);
// At a hundred events each, 50 iterations use up 5,000 of the 30,000, so the queue doesn't run
// dry.
BENCHMARK(WhileAHundredEventsAreSent)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(50);
BENCHMARK(SavingAFullQueueWhenThePlayerLeaves)->Unit(benchmark::kMillisecond)->Iterations(20);
BENCHMARK(LoggingTheEndOfALevel)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace ulvo
