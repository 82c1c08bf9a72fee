// What an error costs the frame in which it is logged: stack, files, archive and request. It grows with the log that
// the run has written so far, whose lines are the argument.
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "tests/library/diagnostics/reports/reporting_device.h"

namespace {

void ErrorReport(benchmark::State& state) {
    diagnostics::reports::ReportingDevice device;
    device.Start();
    for (int line = 0; line < state.range(); ++line)
        device.Log(diagnostics::logs::TypeLog::Info, fmt::format("Level {} was won with {} points, request {:x}", line,
                                                                 line * 37 % 900, line * 2654435761u));
    int errors = 0;
    for (auto _ : state) device.LogError(fmt::format("error number {}", ++errors));
    if (std::ssize(device.events) != errors) state.SkipWithError("not every error was reported");
    state.counters["archive_bytes"] = double(device.Archives().back().SizeInBytes());
}
BENCHMARK(ErrorReport)->Unit(benchmark::kMillisecond)->Iterations(12)->Arg(200)->Arg(2000)->Arg(10'000)->Arg(50'000);

} // namespace
