#include "game/window_layer/api/missing_scenarios.h"

#include <gtest/gtest.h>

#include "game/feature_windows/api/buy_booster.h"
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
        ASSERT_EQ(game.TopWindow(), "NotAvailable") << token;
        game.PressBack();
        ASSERT_EQ(game.TopScenario(), "Opener") << token;
    }
}

TEST(MissingScenarios, TheOpenerLearnsThatNothingCameOfIt) {
    PlayedGame game;
    game.Open(ScenarioType::BuyBooster, feature_windows::BuyBoosterWindowScenarioModel{});
    game.TapOn("NotAvailable/Close");
    const auto* const purchase = game.ResultOf<feature_windows::BuyBoosterWindowScenarioResult>();
    EXPECT_TRUE(purchase && !purchase->bought);
}

} // namespace
} // namespace not_yet
