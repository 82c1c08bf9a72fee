/*
 * Checks random ranges, weighted choice and shuffling. The real provider is used with fixed seeds
 * to look at spread and repeatability. A second provider always returns a chosen draw, so the
 * borders between weights can be tested to the exact number.
 */
#include "game/game_foundation/random/random.h"

#include <gmock/gmock.h>

namespace game_foundation::random {
namespace {

using testing::ElementsAre;

TEST(Random, RangesLeaveTheirUpperEndOut) {
    RandomProvider random(1);
    std::vector<int> counts(6);
    // Adding 2 maps the results -2 to 3 onto the indexes 0 to 5. Each should get about 60000 / 6 =
    // 10000 draws.
    for (int i = 0; i < 60000; ++i) ++counts[std::size_t(random.GetRange(-2, 4) + 2)];
    for (const int count : counts) EXPECT_NEAR(count, 10000, 500);
    // An empty range answers its lower end, while reversed ends throw.
    EXPECT_EQ(random.GetRange(3, 3), 3);
    EXPECT_EQ(random.GetRange(0.5f, 0.5f), 0.5f);
    EXPECT_THROW(random.GetRange(4, 3), engine::ArgumentError);
    for (int i = 0; i < 1000; ++i) {
        // Fractions are drawn in steps of 0.00001, so this range has three possible results, with
        // the upper end left out.
        const float number = random.GetRange(0.f, 0.00003f);
        EXPECT_TRUE(number == 0 || number == 0.00001f || number == 0.00002f) << number;
    }
    // The width of this range does not fit in an int.
    EXPECT_GE(random.GetRange(INT_MIN, INT_MAX), INT_MIN);
}

// Always draws the number that the test chooses.
class Loaded final : public IRandomProvider {
public:
    explicit Loaded(int draw) : draw_(draw) {}
    using IRandomProvider::GetRange;
    void Initialize(int) override {}
    // The inner max matters when both ends are equal: max - 1 would lie below min, and std::clamp
    // needs ordered limits.
    int GetRange(int min, int max) override { return std::clamp(draw_, min, std::max(min, max - 1)); }

private:
    int draw_;
};

TEST(Random, ChoosesInProportionToTheWeights) {
    using Draws = std::vector<std::pair<std::string, float>>;
    const Draws draws{{"never", 0}, {"rare", 1}, {"common", 3}};
    EXPECT_EQ(Loaded(0).GetRandomItem(draws), "rare");
    // A weight of 1 covers 100000 draws. So 0 to 99999 choose "rare", the next 300000 choose
    // "common", and a weight of 0 covers none.
    EXPECT_EQ(Loaded(99999).GetRandomItem(draws), "rare");
    EXPECT_EQ(Loaded(100000).GetRandomItem(draws), "common");
    EXPECT_EQ(Loaded(INT_MAX).GetRandomItem(draws), "common");
    // When all weights are 0 the last item is chosen, and an empty list answers nothing.
    EXPECT_EQ(Loaded(0).GetRandomItem(Draws{{"first", 0}, {"last", 0}}), "last");
    EXPECT_EQ(Loaded(0).GetRandomItem(Draws()), std::nullopt);
    // Each item is its own weight here: 1 covers the draws up to 99999 and 2 those from 100000 to
    // 299999.
    EXPECT_EQ(Loaded(150000).GetRandomItem(std::vector{1, 2, 3}, [](int weight) { return float(weight); }), 2);
    const std::map<std::string, float> map{{"a", 0}, {"b", 1}};
    // The numbers in a map are not used as weights. The draw picks an entry by position and
    // answers its key, so even "a" can come up.
    EXPECT_EQ(Loaded(0).GetRandomItem(map), "a");
    EXPECT_EQ(Loaded(1).GetRandomItem(map), "b");
}

TEST(Random, ShufflesTheSameWayForTheSameSeed) {
    const std::vector items{1, 2, 3, 4, 5, 6, 7, 8};
    RandomProvider one(7), other;
    other.Initialize(7);
    const std::vector shuffled = one.GetRandomizedList(items);
    EXPECT_EQ(other.GetRandomizedList(items), shuffled);
    EXPECT_NE(shuffled, items);
    EXPECT_THAT(shuffled, testing::UnorderedElementsAreArray(items));
    // The highest draw reverses the list, as if the last remaining item were taken each time.
    EXPECT_THAT(Loaded(INT_MAX).GetRandomizedList(std::vector{1, 2, 3}), ElementsAre(3, 2, 1));
    EXPECT_THROW(one.GetRandomItem(std::vector<int>()), engine::ArgumentError);
}

} // namespace
} // namespace game_foundation::random
