/*
 * Times a single evaluation of an expression, with the game's services assembled but not launched.
 * Each registration at the end hands its own text to the same function, which prepares the
 * services, the properties and the context once, so that the timed loop holds nothing but the
 * evaluation.
 */
#include "game/game_foundation/expressions/expressions.h"

#include <benchmark/benchmark.h>

#include "engine/application/playtest.h"
#include "game/composition/composition.h"
#include "game/game_foundation/dynamic_properties/dynamic_properties.h"

using namespace game_foundation;

// The texts are such as configs have.
static void Evaluate(benchmark::State& state, const std::string& text) {
    engine::application::Playtest play(composition::Assemble);
    engine::Container& services = play.Program().services;
    services.Get<dynamic_properties::IDynamicPropertiesContainer>().AddProperties(
        services.GetAll<dynamic_properties::IDynamicProperty>());
    const auto& evaluator = services.Get<expressions::IExpressionsEvaluator>();
    const expressions::ExpressionsModel expression{text};
    // Fills the name in braces: with 3, the condition of filled_in, 3 > 5, fails, and its last
    // branch is taken.
    const expressions::ExpressionContextModel context{{"chest_rating", 3}};
    // DoNotOptimize keeps the compiler from dropping a result that nobody reads.
    for (auto _ : state) benchmark::DoNotOptimize(evaluator.Evaluate<float>(expression, context));
}
BENCHMARK_CAPTURE(Evaluate, short, "[SessionNumber] >= 3")->MinTime(0.3);
BENCHMARK_CAPTURE(Evaluate, offer,
                  "[CurrentLevelNumber] >= 1 and [SessionNumber] > 0 and not [IsPayer] and not [IsOfferActive.Any]")
    ->MinTime(0.3);
BENCHMARK_CAPTURE(Evaluate, versions_and_dates,
                  "[GameVersion] >= Version('3.2.0') and SecondsTimeDiff([CurrentDateTime.ToUtc], #2025-01-31#) > 0")
    ->MinTime(0.3);
BENCHMARK_CAPTURE(Evaluate, filled_in, "if({chest_rating} > 5, 0, [BoostersCount.Hint] * 2 + {chest_rating})")
    ->MinTime(0.3);
