// What an event of the bus costs in the whole game, with the packaged events description, and what it takes to read
// that.
#include <benchmark/benchmark.h>

#include "engine/application/playtest.h"
#include "engine/assets/assets.h"
#include "engine/base/log.h"
#include "game/app/api/startup.h"
#include "game/composition/composition.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "library/analytics/module/controller.h"
#include "stand_ins/telemetry/firebase.h"

namespace game_analytics {
namespace {

using namespace game_foundation::custom_events;
using engine::Dictionary;

struct Game : engine::LogCapture, engine::application::Playtest {
    Game()
        : Playtest([](engine::application::Application& program) {
              composition::Assemble(program);
              composition::Launch(program);
          }) {
        RunUntil([&] { return Get<app::startup::IGameInitializer>().IsFinished(); });
        Run(5);
    }
};

// The largest event that there is.
Dictionary EndOfALevel() {
    Dictionary parameters{
        {"level_type", "campaign"}, {"result", "restart"}, {"boost_types", "Hint, MagicLamp, QuickPick"}};
    for (const char* const key : {"level_id", "status", "boost_balance", "boost_balance_after", "boost_used"})
        parameters.Append(key, "2, 0, 1, 3, 0");
    for (const char* const key : {"level_number", "attempt_number", "level_time", "is_color", "duration", "pause_used",
                                  "step_back", "toggle_number", "stars", "score", "coins_balance", "gems_balance",
                                  "coins_balance_after", "gems_balance_after"})
        parameters.Append(key, 12);
    return parameters;
}

// From the bus's raise on, with all its listeners.
void Raise(benchmark::State& state, CustomEventTriggerType type, Dictionary parameters, std::size_t wanted_parameters) {
    Game game;
    auto& bus = game.Get<ICustomEventsManager>();
    auto& sent = game.Get<stand_ins::telemetry::Firebase>().events;
    sent.clear();
    const CustomEventData event{type, std::move(parameters)};
    const CustomEventData between{CustomEventTriggerType::Undefined};
    CustomEventHandlers handlers;
    for (auto _ : state) {
        bus.CustomEvent.Raise(event, handlers);
        // Else the hub would copy the parameters onto themselves, which takes no new memory.
        bus.CustomEvent.Raise(between, handlers);
    }
    if ((sent.empty() ? 0 : sent.back().parameters.size()) != wanted_parameters)
        state.SkipWithError("the description has changed");
}
// Its name is long, and late in the list.
constexpr auto unwanted = CustomEventTriggerType::SudokuGameSelectedCellChanged;
BENCHMARK_CAPTURE(Raise, ThatNoTriggerWants, unwanted, {{"name", "play"}}, 0)->Iterations(100'000);
BENCHMARK_CAPTURE(Raise, TheLargestThatNoTriggerWants, unwanted, EndOfALevel(), 0)->Iterations(100'000);
BENCHMARK_CAPTURE(Raise, TheLargestForTwoBackEnds, CustomEventTriggerType::LevelEnded, EndOfALevel(), 22)
    ->Iterations(2000);

// The hub's share of the start.
void Build(benchmark::State& state) {
    Game game;
    analytics::IContextProvider notices;
    analytics::Config config;
    config.EventsConfigPath = "resources/Analytics/Events.json";
    analytics::AnalyticServicesBuilder builder;
    builder.SetConfig(config)
        .SetLogger(std::make_shared<core::logging::WrapperLegacyLogger>(nullptr, nullptr))
        .SetResources(&game.Get<engine::assets::Assets>())
        .SetDynamicProperties(game.Program().services.GetAll<analytics::dynamic_properties::IDynamicProperty>())
        .SetContextProvider(notices);
    for (auto _ : state) benchmark::DoNotOptimize(builder.Build());
}
BENCHMARK(Build)->Iterations(100)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace game_analytics
