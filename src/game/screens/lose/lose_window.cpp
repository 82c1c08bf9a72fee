/*
 * Runs the window after a lost level: closing it gives the default result, the restart button one
 * with restart_level set.
 */
#include "game/screens/lose/lose_window.h"

#include "game/window_layer/api/action_type.h"

namespace screens::lose {

void LoseLevelWindowScenario::InitActionsStorage() {
    CompleteOnClose(WindowType::LoseLevel);
    AddAction(WindowType::LoseLevel, UiElementActionType::LoseLevelWindowRestartButtonClicked,
              [this] { CompleteScenario(LoseLevelWindowScenarioResult{.restart_level = true}); });
}

engine::Routine LoseLevelWindowScenario::OnExecute() {
    // The level must already have its result, since value() is taken below without a check.
    const auto& level = *Model<LoseLevelWindowScenarioModel>().sudoku_game_level_controller;
    co_await AddWindow(WindowType::LoseLevel,
                       LoseLevelWindowViewModel{level.Result().value(), start_flow_.IsMainMenuUnlocked()});
}

} // namespace screens::lose
