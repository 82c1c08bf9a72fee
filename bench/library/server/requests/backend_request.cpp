// What one request costs of the frame, through all three layers to the stand-in backend and back; and whether many of
// them leave anything behind.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "engine/files/files.h"
#include "engine/scene/world.h"
#include "library/server/client/module/builder.h"
#include "stand_ins/backend/backend.h"

namespace {

using stand_ins::backend::Backend;

// Every call of `ask` builds a request, runs it and steps the world by 1/64 s. Failed and missing
// answers both leave `answers` too low, because the handler adds 1 only for a response without an
// error.
void RequestWithSession(benchmark::State& state) {
    const auto folder = std::filesystem::temp_directory_path() / "number_grove_bench_request";
    std::filesystem::remove_all(folder);
    engine::files::SetDataFolder(folder);
    Backend backend;
    const engine::net::InProcessHost host = backend.Listen();
    engine::scene::World world;
    server::RlvClientBuilder builder;
    builder.SetServerUrl(Backend::address).SetAppServerDomainName("grove");
    builder.SetLoggerFilter(core::logging::FilterState::Critical);
    builder.Parameters()
        .SetDeviceId(std::string("device"))
        .SetAppsFlyerId(std::string("ads"))
        .SetDeviceTokens({"token"});
    const auto client = builder.Build();

    std::int64_t answers = 0;
    const auto ask = [&] {
        auto protocol = client->CreateBuilderProtocolWithDictionaryResponse();
        protocol.SetTypeRequest("set_locale").SetAuthorizeRequire().AddPlatform().AddParameter("locale", "en");
        client->RequestManager()
            .CreateRequestBuilder(protocol.Build())
            .RepeatWhileWebError(3)
            .OnRequestComplete([&](const server::http::HttpResponse& response) { answers += !response.IsError(); })
            .Run();
        world.Step(1 / 64.f);
    };
    // These rounds are not timed. They let whatever grows only at first reach its size before the
    // heap is measured.
    for (int frame = 0; frame < 2000; ++frame) ask();

    // Answers from the warm-up must not count, as the total is compared with the timed iterations
    // alone.
    answers = 0;
    const std::size_t bytes_before = mallinfo2().uordblks;
    for (auto _ : state) ask();
    // Both sizes become doubles before the subtraction, since the heap may have shrunk and an
    // unsigned difference would wrap.
    state.counters["bytes_left"] = double(mallinfo2().uordblks) - double(bytes_before);
    if (answers != state.iterations()) state.SkipWithError("not every request was answered");
}
// The fixed count keeps `bytes_left` comparable between runs: 16 bytes lost per request would show
// as 1,600,000.
BENCHMARK(RequestWithSession)->Unit(benchmark::kMicrosecond)->Iterations(100'000);

} // namespace
