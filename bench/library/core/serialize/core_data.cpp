/*
 * Times reading and writing the JSON of a large player profile with repository_codec. The profile
 * is made up from the level number alone, so every run handles the same data. Each benchmark
 * prepares its input once before the loop: the text for reading, the tree of values for writing.
 */
#include <benchmark/benchmark.h>

#include "engine/base/numbers.h"
#include "engine/data/json.h"
#include "library/core/serialize/json.h"

namespace core::serialize {
namespace {

// What a player has after years: hundreds of levels with stars, score and time, and features with dates and ids.
Value Profile() {
    // Level 13, for example, gets 13 % 4 = 1 star and a score of 102947 % 100000 = 2947.
    List levels;
    for (int i = 0; i < 2000; ++i)
        levels.push_back(Dictionary{{"id", "level_" + engine::ToText(i)},
                                    {"stars", i % 4},
                                    {"score", i * 7919 % 100000},
                                    {"time_spent", i * 0.37f},
                                    {"is_completed", true},
                                    {"date", "05.03.2024 07:08:09"}});
    return Dictionary{{"CampaignGameModeFacade", Dictionary{{"levels", levels}}}};
}

void ReadProfile(benchmark::State& state) {
    const std::string json = engine::WriteJson(Profile(), repository_codec);
    // The tree that was read is a temporary, so taking it apart again is part of the time.
    for (auto _ : state) benchmark::DoNotOptimize(engine::ReadJson(json, repository_codec));
    state.counters["kB"] = double(json.size()) / 1000;
}
BENCHMARK(ReadProfile)->Unit(benchmark::kMillisecond);

void WriteProfile(benchmark::State& state) {
    const Value profile = Profile();
    for (auto _ : state) benchmark::DoNotOptimize(engine::WriteJson(profile, repository_codec));
}
BENCHMARK(WriteProfile)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace core::serialize
