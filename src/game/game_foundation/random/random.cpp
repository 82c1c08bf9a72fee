/*
 * Draws whole numbers from a 64-bit state and builds float ranges on them. After SetSeeds with a
 * number, providers made without a seed draw theirs from one shared provider, so the order in
 * which they are made decides their numbers.
 */
#include "game/game_foundation/random/random.h"

#include <random>

#include "engine/base/numbers.h"
#include "game/game_foundation/random/seeds.h"

namespace game_foundation::random {

float IRandomProvider::GetRange(float min, float max) {
    constexpr float steps = 100000;
    // The upper end stays excluded: 0 to 0.5 draws from 0 to 49999, so at most 0.49999.
    return float(GetRange(engine::Saturated<int>(min * steps), engine::Saturated<int>(max * steps))) / steps;
}

static std::optional<RandomProvider> seeds;

void SetSeeds(std::optional<int> first) { first ? void(seeds.emplace(*first)) : seeds.reset(); }

RandomProvider::RandomProvider() {
    if (seeds) {
        state_ = std::uint64_t(seeds->GetRange(0, std::numeric_limits<int>::max()));
        return;
    }
    std::random_device device;
    state_ = std::uint64_t(device()) << 32 | device();
}

int RandomProvider::GetRange(int min, int max) {
    if (min > max) throw engine::ArgumentError("a range that ends before it begins");
    // SplitMix64: small, and good enough for every game of chance here.
    std::uint64_t bits = state_ += 0x9e3779b97f4a7c15;
    bits = (bits ^ bits >> 30) * 0xbf58476d1ce4e5b9;
    bits = (bits ^ bits >> 27) * 0x94d049bb133111eb;
    bits ^= bits >> 31;
    // Widened first, because the span from the lowest to the highest int does not fit an int.
    const std::uint64_t count = std::uint64_t(std::int64_t(max) - min);
    // The high half of the 128-bit product is below count: bits at half their range with count 10
    // give 5. A count of 0 gives min.
    return int(min + std::int64_t((unsigned __int128)(bits)*count >> 64));
}

} // namespace game_foundation::random
