#pragma once

#include "engine/application/playtest.h"
#include "library/ui_framework/navigation/navigation_manager.h"

// Closes whatever lies over the main menu, such as the popups that it opens by itself.
inline void GoBackToMainMenu(engine::application::Playtest& game) {
    auto& navigation = ui_framework::navigation::NavigationManager::Current();
    for (int i = 0; i < 10 && navigation.CurrentScenario()->ScenarioToken() != "MainMenu"; ++i) {
        game.PressBack();
        game.Run(1);
    }
}
