/*
 * Opens the start window of the daily puzzle with the rewards that the player can win for speed.
 * The scenario first loads today's level, because each time shown is a share of that level's time
 * limit. The views then bind one row to each reward. Without a level the window still opens, just
 * with no rewards, and the play button works the same.
 */
#include "game/screens/daily_puzzle/start_window.h"

#include "engine/base/numbers.h"
#include "game/game_foundation/formatting/time_formatter.h"
#include "game/window_layer/api/action_type.h"

namespace screens::daily_puzzle {

// Turns plain numbers into view models once, when the row is created: an amount of 3 becomes the
// text "3". The icon is found by the reward's handler key.
DailySudokuRewardViewModel::DailySudokuRewardViewModel(int seconds, const economy::rewards::RewardModel& reward)
    : time_view_model(std::make_shared<labels::TextViewModel>(
          game_foundation::formatting::TimeFormatter::ToPlumtileTimeString(engine::TimeSpan::Seconds(seconds)))),
      reward_amount_view_model(std::make_shared<labels::TextViewModel>(engine::ToText(reward.amount))),
      reward_icon_view_model(std::make_shared<pictures::ImageByIdWithFallbackViewModel>(reward.HandlerKey())) {}

void DailySudokuStartLevelWindowScenario::InitActionsStorage() {
    constexpr auto window = WindowType::DailySudokuStartLevel;
    CompleteOnClose(window);
    AddAction(window, UiElementActionType::DailySudokuPlayButtonClicked,
              [this] { CompleteScenario(DailySudokuStartLevelWindowScenarioResult{.launch_level_needed = true}); });
}

engine::Routine DailySudokuStartLevelWindowScenario::OnExecute() {
    DailySudokuStartLevelWindowViewModel view_model;
    if (const auto level = co_await LoadTodaysLevel())
        for (const auto& tier : daily_sudoku_.Rewards()) {
            // In float, as the stars are: 0.7 of 600 seconds is 420 then, and 419 in double.
            const int seconds = engine::Saturated<int>(tier.time_multiplier_threshold * float(level->max_time));
            view_model.rewards.push_back(std::make_shared<DailySudokuRewardViewModel>(seconds, tier.reward));
        }
    co_await AddWindow(WindowType::DailySudokuStartLevel, view_model);
}

engine::Task<std::shared_ptr<const sudoku::level_data::SudokuGameLevelDataModel>>
DailySudokuStartLevelWindowScenario::LoadTodaysLevel() {
    // Null stands for "no level", whether none is available, the id is empty or loading has
    // thrown.
    if (!daily_sudoku_.IsLevelTodayAvailableToken().Value()) co_return nullptr;
    // A failed load is logged and goes no further, since it would otherwise keep the window from
    // opening.
    try {
        const std::string id = co_await daily_sudoku_.GenerateLevelId();
        if (!id.empty()) co_return co_await events::daily_sudoku::LoadLevelConfig(levels_, id);
    } catch (...) {
        engine::LogCurrentException("screens.DailySudokuStartLevelWindowScenario");
    }
    co_return nullptr;
}

void DailySudokuRewardView::Bind(BindingsProvider& bindings) {
    bindings.BindInstance(time_view_).ToModel(ViewModel().time_view_model);
    bindings.BindInstance(reward_icon_view_).ToModel(ViewModel().reward_icon_view_model);
    bindings.BindInstance(reward_amount_view_).ToModel(ViewModel().reward_amount_view_model);
}

void DailySudokuStartLevelWindowView::Bind(BindingsProvider& bindings) {
    // The number of rows is fixed by the view. With three rows and two rewards, the third row is
    // bound to null; with four rewards, the fourth is not shown.
    const auto& rewards = ViewModel().rewards;
    // A row without a reward is hidden.
    for (std::size_t row = 0; row < reward_views_.size(); ++row)
        bindings.BindInstance(reward_views_[row]).ToModel(row < rewards.size() ? rewards[row] : nullptr);
}

} // namespace screens::daily_puzzle
