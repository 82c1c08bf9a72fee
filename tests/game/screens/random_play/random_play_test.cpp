// To look for new faults: `SEED=77 LONG_RUNS=1 ./test game/screens --gtest_filter='*RandomPlay*'`.
#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include "tests/game/screens/random_play/random_player.h"

namespace screens {
namespace {

// The level that the player has come to.
using RandomPlay = testing::TestWithParam<int>;

TEST_P(RandomPlay, MeetsNoErrorNoDeadScreenAndLosesNoLevel) {
    const char* const chosen = std::getenv("SEED");
    const int seed = chosen ? std::atoi(chosen) : 1;
    RandomPlayer player(seed * 1000 + GetParam());
    player.SkipToLevel(GetParam());
    player.Play(LONG_RUNS ? 15 * 60 : 60);
    std::cout << "SEED=" << seed << " from level " << GetParam() + 1 << ": " << player.LevelsWon() << " levels won, "
              << player.LevelsTakenUp() << " taken up, " << player.Starts() << " starts; met "
              << fmt::format("{}", fmt::join(player.WindowsMet(), " ")) << "\n";
}

// A new player, small boards with boosters, boards that are dragged, the end of the campaign.
INSTANTIATE_TEST_SUITE_P(From, RandomPlay, testing::Values(0, 3, 92, 297));

} // namespace
} // namespace screens
