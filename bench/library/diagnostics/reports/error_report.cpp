// What an error costs the frame in which it is logged: stack, files, archive and request. Aim: 30 ms, however much the
// run has logged. A file is full at 56,000 of these lines, and no archive holds six such files.
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "engine/waiting/waits.h"
#include "tests/library/diagnostics/reports/reporting_device.h"

namespace {

using diagnostics::logs::TypeLog;
using Time = std::chrono::steady_clock;

// So many lines in so many files, five hundred a second. The error finds the last ten seconds not yet packed.
struct LongRun : diagnostics::reports::ReportingDevice {
    LongRun(std::int64_t lines, std::int64_t files) {
        // A day passes in no time here, and no thread would keep up.
        engine::Waits::SetJobs(engine::Waits::Jobs::Inline);
        config.save_all_in_single_file_enable = files == 1;
        for (int file = 0; file < files && files > 1; ++file) config.tags_division_file_output.push_back(TagOf(file));
        Start();
        for (int line = 0; line < lines * files; ++line) {
            center->Logs->Logger()->Log(TypeLog::Info, "Shop", TagOf(int(line % files)),
                                        fmt::format("Level {} was won with {} points, request {:x}", line,
                                                    line * 37 % 900, line * 2654435761u));
            if (line % 500 == 499) Run(1);
        }
    }
    static std::string TagOf(int file) { return fmt::format("Tag{:02}", file); }
};

double MillisecondsOf(const auto& work) {
    const auto began = Time::now();
    work();
    return std::chrono::duration<double, std::milli>(Time::now() - began).count();
}

void ErrorReport(benchmark::State& state) {
    LongRun device(state.range(0), state.range(1));
    int errors = 0;
    double slowest = 0;
    for (auto _ : state)
        slowest = std::max(slowest, MillisecondsOf([&] { device.LogError(fmt::format("error number {}", ++errors)); }));
    state.counters["slowest_ms"] = slowest;
    state.counters["reported"] = double(device.events.size());
    if (!device.Archives().empty()) state.counters["archive_bytes"] = double(device.Archives().back().SizeInBytes());
}
BENCHMARK(ErrorReport)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(8)
    ->ArgNames({"lines", "files"})
    ->Args({200, 1})
    ->Args({9'900, 1})
    ->Args({54'900, 1})
    ->Args({54'900, 5})
    ->Args({54'900, 10});

// The frames after it, when the server asks for the archive. This one does no work of its own.
void SendingTheArchive(benchmark::State& state) {
    LongRun device(state.range(0), state.range(1));
    const engine::net::InProcessHost server("reports.numbergrove.invalid", [](const engine::net::Request& request) {
        return engine::net::Reply::Of(200, request.body.size() < 50'000 ? R"({"rc": 449})" : R"({"rc": 0})");
    });
    device.Run(11);
    engine::Waits::SetJobs(engine::Waits::Jobs::OnThreads);
    device.LogError("an error whose archive is wanted");
    double slowest = 0;
    for (auto _ : state)
        while (!device.Archives().empty()) {
            slowest = std::max(slowest, MillisecondsOf([&] { device.Run(1 / 16.f); }));
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
    state.counters["slowest_frame_ms"] = slowest;
}
BENCHMARK(SendingTheArchive)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(1)
    ->Args({2'000, 1})
    ->Args({54'900, 1})
    ->Args({54'900, 5});

} // namespace
