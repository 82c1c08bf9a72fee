/*
 * Opens the lose window twice on a level that was filled to 0.5 and ran out of time, and checks
 * that Restart asks for another try while the back key does not.
 */
#include <gtest/gtest.h>

#include "tests/game/screens/staged_level.h"

namespace screens {
namespace {

TEST(LoseWindow, ShowsThePointsSoFarAndAsksForAnotherTry) {
    PlayedGame game;
    const auto level = StagedLevel(game).Fill(0.5f).RunOutOfTime().level;
    game.Open(window_layer::ScenarioType::LoseLevel, LoseLevelWindowScenarioModel{level});
    EXPECT_EQ(game.TextOf("LoseLevel/Total/Points"), engine::ToText(level->Result()->TotalScore()));
    EXPECT_FALSE(game.Sees("LoseLevel/Close")) << "there is no main menu yet";
    game.TapOn("LoseLevel/Restart");
    EXPECT_TRUE(game.ResultOf<LoseLevelWindowScenarioResult>()->restart_level);

    // Restart has ended the first window, so the back key needs a fresh one.
    game.Open(window_layer::ScenarioType::LoseLevel, LoseLevelWindowScenarioModel{level});
    game.PressBack();
    EXPECT_FALSE(game.ResultOf<LoseLevelWindowScenarioResult>()->restart_level);
}

} // namespace
} // namespace screens
