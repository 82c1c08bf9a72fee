/*
 * Opens each scenario that the game reports as missing, and expects a notice in its place and a
 * way back with one press.
 */
#include "game/window_layer/api/missing_scenarios.h"

#include <gtest/gtest.h>

#include "tests/game/played_game.h"

namespace not_yet {
namespace {

using window_layer::ScenarioType;

TEST(MissingScenarios, EachSaysSoAndHandsBack) {
    PlayedGame game;
    const auto& scenarios = game.Get<window_layer::IMissingScenarios>();
    EXPECT_FALSE(scenarios.IsMissing(ScenarioType::MainMenu));
    for (const auto& [token, number] : engine::EnumerationOf<ScenarioType>().Values()) {
        if (!scenarios.IsMissing(ScenarioType(number))) continue;
        game.Open(ScenarioType(number));
        // A failure ends the test, because the next round counts on starting from the Opener.
        ASSERT_EQ(game.TopWindow(), "NotAvailable") << token;
        game.PressBack();
        ASSERT_EQ(game.TopScenario(), "Opener") << token;
    }
}

} // namespace
} // namespace not_yet
