// What the diagnostics cost in the whole game with its shipped settings.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <list>

#include "engine/application/playtest.h"
#include "game/composition/composition.h"
#include "game/debug_menu/pages/fps.h"
#include "game/game_foundation/logger/project_logger.h"

namespace {

// The console goes there for as long as it lives.
class Console {
public:
    explicit Console(std::FILE* file) : file_(file) {
        std::fflush(stdout);
        dup2(fileno(file_), STDOUT_FILENO);
    }
    ~Console() {
        std::fflush(stdout);
        dup2(earlier_, STDOUT_FILENO);
        close(earlier_);
        std::fclose(file_);
    }

private:
    std::FILE* const file_;
    const int earlier_ = dup(STDOUT_FILENO);
};

// As for a game that was started by its icon.
std::FILE* Nowhere() { return std::fopen("/dev/null", "w"); }

struct ShippedGame : Console, engine::application::Playtest {
    explicit ShippedGame(std::FILE* console = Nowhere())
        : Console(console), Playtest([](engine::application::Application& application) {
              composition::Assemble(application);
              composition::Launch(application);
          }) {
        Run(5);
    }
};

// Aim: 3 µs, through all outputs and with its share of the writing. So few that the file stays below its limit.
void AKeptLine(benchmark::State& state, std::FILE* (*console)()) {
    ShippedGame game(console());
    int lines = 0;
    for (auto _ : state) {
        game_foundation::logger::ProjectLogger::Log("the player has looked at the offer of the day");
        if (++lines % 1000 != 0) continue;
        state.PauseTiming();
        game.Run(1);
        state.ResumeTiming();
    }
}
BENCHMARK_CAPTURE(AKeptLine, ConsoleUnread, Nowhere)->Iterations(40'000);
BENCHMARK_CAPTURE(AKeptLine, ConsoleInAFile, std::tmpfile)->Iterations(40'000);

// All that is left of the menu in a frame is the Fps page's average. That is lost in the noise, so the second run has
// ten thousand more of them.
void AFrameWithTheMenuOff(benchmark::State& state) {
    ShippedGame game;
    std::list<debug_menu::FpsDebugMenu> pages;
    for (int i = 0; i < state.range(); ++i)
        pages
            .emplace_back(game.Get<debug_menu::IDebugMenuHolder>(), game.Program(),
                          game.Get<game_foundation::engine_events::IEngineEventRaiser>(),
                          game.Get<render::IVisualQualityManager>())
            .Initialize();
    for (auto _ : state) game.Step();
}
BENCHMARK(AFrameWithTheMenuOff)->Unit(benchmark::kMicrosecond)->Iterations(2000)->Arg(0)->Arg(10'000);

} // namespace
