/*
 * Builds the view model from the finished level, opens the window with it, and fills the view when
 * it becomes active. Closing the window completes the scenario with ClosedResult, the next button
 * with `play_next_level` set.
 */
#include "game/screens/win/campaign_win_window.h"

#include "game/window_layer/api/action_type.h"

namespace screens::win {

void CampaignWinLevelWindowScenario::InitActionsStorage() {
    CompleteOnClose(WindowType::WinLevel);
    AddAction(WindowType::WinLevel, UiElementActionType::WinLevelNextButtonClicked,
              [this] { CompleteScenario(WinLevelResultModel{.play_next_level = true}); });
}

engine::Routine CampaignWinLevelWindowScenario::OnExecute() {
    const auto& [level, level_index] = Model<CampaignWinLevelScenarioModel>();
    // The index counts from 0: with 50 levels, 49 is the last one, as 49 + 1 >= 50. The title adds
    // 1 for the player.
    const WinLevelWindowViewModel view_model{{level->Result().value(), start_flow_.IsMainMenuUnlocked()},
                                             level_index,
                                             level_index + 1 >= int(campaign_.Levels().size())};
    co_await AddWindow(WindowType::WinLevel, view_model);
}

void WinLevelWindowView::OnStartActive() {
    LevelResultView::OnStartActive();
    title_->SetValue("LEVEL_COUNT", engine::ToText(ViewModel().level_index + 1));
    stars_->Show(ViewModel().result.stars_count);
    next_->SetActive(!ViewModel().is_last_level);
    end_->SetActive(ViewModel().is_last_level);
}

} // namespace screens::win
