/*
 * Starts a PlayedGame and checks the scenarios registered in it: once that their tokens agree with
 * the values of ScenarioType, less a fixed list of exceptions, and once that a second scenario
 * with a taken token makes the start report errors. The first test relies on a scenario's token
 * being the name of its enum value.
 */
#include "game/window_layer/infrastructure/window_system.h"

#include <gmock/gmock.h>

#include "engine/base/container.h"
#include "game/window_layer/scenarios/window_scenario.h"
#include "tests/game/played_game.h"

namespace window_layer {
namespace {

TEST(WindowSystem, EveryScenarioOfThisGameCanBeStarted) {
    using enum ScenarioType;
    std::set<ScenarioType> missing{Unknown,
                                   // Those of other games, whose numbers data may hold.
                                   WinLevelComposite, WinLevelCookie, LoadLocationBundle, LoadNextLocationBundle,
                                   LootboxChances, LocationUpgrade, OfflineRevenue, Investor, Biome, LocationCompleted,
                                   LocationLoader, ProductOfTheDay, ProductOfTheDayReset, CollectableItems, Character,
                                   Equipment, EquipmentMerge, CharacterTotalBoosts, EquipmentQuickMerge, EditPlayerName,
                                   TotalBoosts, Cartoon, CookieStart, DailyBonus};
    PlayedGame game;
    const auto& registered = game.Get<AllScenarios>().list;
    std::vector<std::string> wrong;
    for (const auto& [token, number] : engine::EnumerationOf<ScenarioType>().Values()) {
        // Exactly one match is asked for, so a token registered twice counts as not registered.
        const bool is_registered =
            std::ranges::count(registered, token, &ui_framework::navigation::BaseScenario::ScenarioToken) == 1;
        // Equal answers are the wrong ones. True and true is a scenario registered although it is
        // listed as missing; false and false is one neither registered nor listed.
        if (is_registered == missing.contains(ScenarioType(number))) wrong.push_back(token);
    }
    EXPECT_THAT(wrong, testing::IsEmpty());
}

TEST(WindowSystem, TwoScenariosWithOneTokenAreRefused) {
    struct SecondMainMenu final : BaseWindowScenario {
        SecondMainMenu() : BaseWindowScenario(ScenarioType::MainMenu) {}
    };
    PlayedGame game(
        [](auto& program) {
            // Registered under the base type, so that it meets the game's own main menu scenario
            // in one collection.
            program.services.template Add<SecondMainMenu>().template As<ui_framework::navigation::BaseScenario>();
        },
        PlayedGame::StartUp::Watch);
    // The refusal comes first, then the failure of the start command that it causes.
    game.ExpectError("there are two scenarios MainMenu");
    game.ExpectError("Command execution failed: NavigationSystemInitCommand");
    game.Run(1);
}

} // namespace
} // namespace window_layer
