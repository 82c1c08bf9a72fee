// A player at the main menu. The test answers for the windows over it, whatever they look like.
#pragma once

#include <gmock/gmock.h>

#include "game/app/config/force_update_manager.h"
#include "game/events/api/daily_sudoku.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/screens/api/main_menu.h"
#include "game/shop/api/store.h"
#include "game/social/facebook/manager.h"
#include "game/sudoku/api/campaign.h"
#include "library/ui_framework/navigation/navigation_manager.h"
#include "tests/game/customer.h"
#include "tests/game/screens/troublemakers.h"

namespace screens::main_menu {

// Each test gets its own game, in which the Facebook manager is replaced and windows can be made
// to fail. The helpers act on campaign and navigation directly, without a tap.
class MenuFixture : public testing::Test {
protected:
    using ScenarioType = window_layer::ScenarioType;

    // It takes over the base constructors, so it is built like the real manager. Tests change its
    // public fields while the game runs, and the next question gets the new answer.
    struct Friends final : social::facebook::FacebookWrapperManager {
        using FacebookWrapperManager::FacebookWrapperManager;
        bool IsLoginRemindNeeded() const override {
            return is_broken ? throw engine::StateError(stumbled) : is_reminder_due;
        }
        // An empty optional equals no message type, so there are no messages until a test sets
        // one.
        bool HasMessages(social::facebook::MessageType type) const override { return type == message; }
        bool is_reminder_due = false, is_broken = false;
        std::optional<social::facebook::MessageType> message;
    };

    auto& Campaign() { return game.Get<sudoku::campaign::ICampaignGameModeFacade>(); }
    // Each win moves the campaign one level on, so Win(3) in a new game leaves level 4 as the
    // next. Zero or less does nothing.
    void Win(int levels) {
        while (levels-- > 0) Campaign().CompleteCurrentLevel(500, 2, 60);
    }
    // Whatever the player's level.
    void OpenDailyPuzzle() {
        auto& puzzle = game.Get<events::daily_sudoku::IDailySudokuFacade>();
        // The condition that always holds must be set before the feature is validated, as
        // validation goes by it.
        puzzle.Initialize({.availability_condition = {"true"}});
        puzzle.ValidateFeature();
    }
    void SuggestUpdate() {
        // The manager is emptied first, so that nothing from an earlier setup remains. The
        // assignment yields the manager itself, which then gets a recommended version of 101
        // against 100.
        auto& updates = game.Get<app::force_update::ForceUpdateManager>() = {};
        updates.Initialize(
            {.platforms_data = {{.platform_id = "googleplay",
                                 .application_url = "",
                                 .min_supported_version = 0,
                                 .min_recommended_version = 101}},
             .recommended_update_description = {.id = "", .localization_text_key = "Update/Recommended"}},
            100);
    }
    // In the place of the screen that is there.
    void Enter(MainMenuWindowScenarioModel model = {}) {
        Navigation().CompleteCurrentScenario(nullptr, "MainMenu", model);
        game.Run(1);
    }
    // Ends the window on top; tells which is there then.
    std::string Answer(ui_framework::navigation::ScenarioResult result = nullptr) {
        game.Settle();
        Navigation().CompleteCurrentScenario(std::move(result));
        game.Run(1);
        return game.TopScenario();
    }
    static ui_framework::navigation::NavigationManager& Navigation() {
        return ui_framework::navigation::NavigationManager::Current();
    }

    PlayedGame game{[](engine::application::Application& application) {
        application.services.Add<Friends>().As<social::facebook::IFacebookWrapperManager>();
        WithFailingWindows(application);
    }};
};

} // namespace screens::main_menu
