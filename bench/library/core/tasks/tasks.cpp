/*
 * Times four small operations that are repeated often: raising an event to ten listeners, running
 * a task source through one task, asking for a log level that is off, and composing a log line.
 * The benchmarks share no state, and each reuses its objects for all iterations, so setting them
 * up is not counted.
 */
#include <benchmark/benchmark.h>

#include "library/core/logging/logging.h"
#include "library/core/tasks/invoke_safe.h"
#include "library/core/tasks/operations.h"

namespace core {
namespace {

void RaiseSafelyToTenListeners(benchmark::State& state) {
    engine::Event<int> event;
    engine::Subscriptions subscriptions;
    int sum = 0;
    for (int i = 0; i < 10; ++i) subscriptions += event.Subscribe([&sum](int value) { sum += value; });
    for (auto _ : state) tasks::InvokeSafe(event, 1);
    // Using the sum after the loop keeps the compiler from dropping the listeners' additions.
    benchmark::DoNotOptimize(sum);
}
BENCHMARK(RaiseSafelyToTenListeners);

void RunATaskSource(benchmark::State& state) {
    tasks::DataSource source;
    // Dispose() ends each round, so that the same source can be started again in the next.
    for (auto _ : state) {
        source.Start();
        source.TaskSuccess();
        source.Dispose();
    }
}
BENCHMARK(RunATaskSource);

// Refuses every line, so what remains is the price of asking and of the AddNode() and Build()
// calls, which are made all the same.
struct Quiet : logging::ILogging {
    bool IsLog(logging::TypeLog, const logging::LogName&, const logging::LogName&) override { return false; }
    void Log(logging::TypeLog, const logging::LogName&, const logging::LogName&, std::string_view) override {}
};
void AskForALevelThatIsOff(benchmark::State& state) {
    Quiet logger;
    for (auto _ : state) logging::LogBuilder(logging::IsTrace(&logger, &logger, "tag")).AddNode("state", 1).Build();
}
BENCHMARK(AskForALevelThatIsOff);

void WriteALine(benchmark::State& state) {
    std::string line;
    for (auto _ : state) {
        // Clearing keeps the memory of the string, so later iterations don't pay for growing it
        // again.
        line.clear();
        logging::LogStringFactory::CreateStringBuilder(line, logging::TypeLog::Info, &state, "tag", "what happened");
    }
}
BENCHMARK(WriteALine);

} // namespace
} // namespace core
