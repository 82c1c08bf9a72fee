/*
 * Shows the reward for the stars won and lets the player double it once. OnExecute picks the
 * reward and opens the window; the double button starts the advertisement as a modal scenario, and
 * Resume receives its result. Scenario and view share the amount's text model and the
 * `can_double_reward_` token, so a change in Resume reaches the open window without a new view
 * model.
 */
#include "game/screens/win/daily_win_window.h"

#include "game/ads/api/ad_manager.h"
#include "game/screens/api/advertisement.h"
#include "game/window_layer/api/action_type.h"

namespace screens::win {

using enum UiElementActionType;

void DailySudokuWinLevelWindowScenario::InitActionsStorage() {
    constexpr auto window = WindowType::DailySudokuWinLevel;
    CompleteOnClose(window);
    AddAction(window, DailySudokuDoubleRewardsButtonClicked, [this] { OfferDoubleReward(); });
    AddAction(window, DailySudokuNotificationToggleClicked,
              [this](const ICustomObject& is_on) { daily_sudoku_.SetIsNotificationsEnabled(is_on.GetValue<bool>()); });
}

engine::Routine DailySudokuWinLevelWindowScenario::OnExecute() {
    const int stars =
        Model<DailySudokuWinLevelScenarioModel>().sudoku_game_level_controller->Result().value().stars_count;
    // The best reward comes first.
    const auto& rewards = daily_sudoku_.Rewards();
    // With 3 rewards, 3 stars give index 0 and 1 star gives index 2. The number of stars must lie
    // between 1 and the number of rewards, or the index falls outside the list.
    reward_ = rewards.at(rewards.size() - stars).reward;
    reward_amount_ = std::make_shared<labels::TextViewModel>(engine::ToText(reward_.amount));
    // Set before the window is added, so that its double button starts out active.
    can_double_reward_.SetValue(true);

    const DailySudokuWinLevelWindowViewModel view_model{
        stars, std::make_shared<pictures::ImageByIdWithFallbackViewModel>(reward_.HandlerKey()), reward_amount_,
        can_double_reward_,
        std::make_shared<controls::ToggleViewModel>(DailySudokuNotificationToggleClicked,
                                                    daily_sudoku_.IsNotificationsEnabled())};
    co_await AddWindow(WindowType::DailySudokuWinLevel, view_model);
}

void DailySudokuWinLevelWindowScenario::OfferDoubleReward() {
    // A click that still arrives after the doubling must not start another advertisement.
    if (!can_double_reward_.Value()) return;
    AddModalScenario(
        ScenarioType::Advertisement,
        AdvertisementScenarioModel{std::string(ads::AdNames::DailySudokuAdKey), "DailySudoku", ScenarioToken()});
}

void DailySudokuWinLevelWindowScenario::Resume(const ResumeScenarioModel& model) {
    BaseWindowScenario::Resume(model);
    const auto* const ad = model.Result<AdvertisementScenarioResult>();
    // Goes on only for the result of an advertisement that succeeded, and only while the reward
    // has not been doubled; in other cases the offer stays as it was.
    if (!ad || !ad->result || !can_double_reward_.Value()) return;
    // Lowered before the reward is given, so the offer is already closed while ProcessReward runs.
    can_double_reward_.SetValue(false);
    // Gives the plain reward a second time rather than a doubled one, since the player has the
    // first already. For 50 coins this adds 50, and the text below shows 100.
    rewards_.ProcessReward(reward_, {economy::rewards::RewardModificationReason::DailySudoku, "daily_sudoku_x2"});
    // Multiplies in 64 bits, so an amount near the 32-bit limit does not overflow.
    reward_amount_->UpdateText(engine::ToText(std::int64_t{2} * reward_.amount));
}

engine::Task<> DailySudokuWinLevelWindowScenario::Finish() {
    // No rewards fly to the counters from this window, and the counters would wait for them for ever.
    deferred_rewards_.ClearAll();
    return BaseWindowScenario::Finish();
}

void DailySudokuWinLevelWindowView::Bind(BindingsProvider& bindings) {
    auto& can_double = ViewModel().is_double_rewards_enabled_token;
    bindings.BindInstance(reward_icon_view_).ToModel(ViewModel().reward_icon_view_model);
    bindings.BindInstance(reward_amount_view_).ToModel(ViewModel().reward_amount_view_model);
    bindings.BindInstance(notifications_toggle_view_).ToModel(ViewModel().notification_toggle_view_model);
    bindings.BindInstance(double_rewards_active_scene_object_).ToState(can_double);
    bindings.BindInstance(double_rewards_inactive_scene_object_)
        .ToState([&can_double] { return !can_double.Value(); })
        .UpdateWhen(can_double);
}

} // namespace screens::win
