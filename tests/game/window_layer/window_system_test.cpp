#include <gtest/gtest.h>

#include "engine/base/container.h"
#include "game/window_layer/scenarios/window_scenario.h"
#include "tests/game/played_game.h"

namespace window_layer {
namespace {

TEST(WindowSystem, TwoScenariosWithOneTokenAreRefused) {
    struct SecondMainMenu final : BaseWindowScenario {
        SecondMainMenu() : BaseWindowScenario(ScenarioType::MainMenu) {}
    };
    PlayedGame game(
        [](auto& program) {
            program.services.template Add<SecondMainMenu>().template As<ui_framework::navigation::BaseScenario>();
        },
        PlayedGame::StartUp::Watch);
    game.ExpectError("there are two scenarios MainMenu");
    game.ExpectError("Command execution failed: NavigationSystemInitCommand");
    game.Run(1);
}

} // namespace
} // namespace window_layer
