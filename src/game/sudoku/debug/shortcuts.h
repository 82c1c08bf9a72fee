// Shortcuts through the campaign, for testers.
#pragma once

#include "game/game_foundation/custom_events/custom_events.h"
#include "game/game_foundation/random/random.h"
#include "game/sudoku/api/campaign.h"
#include "library/ui_framework/navigation/navigation_manager.h"

namespace sudoku::debug {

// The token of the scenario on top; empty when there is none.
inline std::string CurrentScenarioToken() {
    const auto* const scenario = ui_framework::navigation::NavigationManager::Current().CurrentScenario();
    return scenario ? std::string(scenario->ScenarioToken()) : "";
}

class Shortcuts {
public:
    Shortcuts(campaign::ICampaignGameModeFacade& campaign, game_foundation::custom_events::ICustomEventsManager& events)
        : campaign_(campaign), events_(events) {}

    // Completes the next levels with random results, up to the end of the campaign.
    void CompleteLevels(int count) {
        for (; count > 0 && !campaign_.IsCompleted(); --count)
            campaign_.CompleteCurrentLevel(random_.GetRange(100, 1000), random_.GetRange(1, 4),
                                           random_.GetRange(60, 300));
    }

    // Completes all levels before this one and starts it. Works only in the main menu.
    void StartLevel(int level_index) {
        CompleteLevels(level_index - campaign_.MaxLevelIndex());
        events_.ThrowEvent(game_foundation::custom_events::CustomEventTriggerType::SudokuGameStartRequest,
                           {{"level_index", level_index}});
    }

private:
    campaign::ICampaignGameModeFacade& campaign_;
    game_foundation::custom_events::ICustomEventsManager& events_;
    game_foundation::random::RandomProvider random_;
};

} // namespace sudoku::debug
