/*
 * Times what the diagnostics add to a running game: a log line that the filter drops, a line that
 * is kept, and a frame with lag detection off and on. Running sets up a diagnostic center with
 * logs, glitches and lags in a temporary folder, and each benchmark has its own. The lines enter
 * through DebugEx, whose logger the center is given.
 */
#include <benchmark/benchmark.h>

#include "engine/scene/world.h"
#include "library/diagnostics/debug_ex.h"
#include "library/diagnostics/glitches/glitches_module.h"
#include "library/diagnostics/lags/lags_module.h"
#include "library/diagnostics/logs/log_module.h"
#include "stand_ins/native_watcher/native_watcher.h"
#include "tests/engine/files/temporary_folder.h"

namespace diagnostics {
namespace {

// With the default settings: scrambled files, and no console.
struct Running {
    // The data folder is set before anything is built, so that the files land in the temporary
    // folder.
    Running() {
        engine::files::SetDataFolder(folder.path);
        DiagnosticCenterBuilder builder;
        builder.SetConfig({}).SetLogger(DebugEx::GetLogger());
        builder.Node<logs::LogsBuilder>();
        builder.Node<glitches::GlitchesBuilder>().SetNativeWatcher(watcher);
        builder.Node<lags::MonitorLagsBuilder>();
        center = builder.Build();
    }
    // Members are destroyed in reverse order: the center goes before the watcher, the world and
    // the folder, and the console is captured until the end.
    const engine::LogCapture console;
    const TemporaryFolder folder;
    engine::scene::World world;
    stand_ins::native_watcher::NativeWatcher watcher{world};
    std::shared_ptr<DiagnosticCenterModule> center;
};

// Aim: 5 ns.
void ALineBelowTheFilter(benchmark::State& state) {
    const Running running;
    // The text is made only when the filter lets the line through, so for a dropped line just the
    // question is timed.
    for (auto _ : state)
        if (const auto log = DebugEx::IsLogDebug(&running, "Shop")) log.Log(state.iterations());
}
BENCHMARK(ALineBelowTheFilter);

// Aim: 3 µs, with its share of the writing. So few that the file stays below its limit.
void AKeptLine(benchmark::State& state) {
    Running running;
    int lines = 0;
    for (auto _ : state) {
        DebugEx::IsLogInfo(&running, "Shop").Log("the player has looked at the offer of the day");
        // The save stays on the clock: 40,000 lines bring 40 saves, and each line carries a
        // thousandth of one.
        if (++lines % 1000 == 0) running.center->Services().save_control.Save();
    }
}
BENCHMARK(AKeptLine)->Iterations(40'000);

// Aim: 1 µs between the two.
void AFrame(benchmark::State& state, bool is_measured) {
    Running running;
    // Both variants have the same modules and differ only in this switch, so the difference of
    // their times is the price of measuring.
    running.center->MonitorLags->SetActiveDetect(is_measured);
    for (auto _ : state) running.world.Step(1 / 64.f);
}
BENCHMARK_CAPTURE(AFrame, NotMeasured, false);
BENCHMARK_CAPTURE(AFrame, Measured, true);

} // namespace
} // namespace diagnostics
