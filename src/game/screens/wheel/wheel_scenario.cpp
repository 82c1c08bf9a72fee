/*
 * Runs the wheel's window from the request for a spin to the prize. A click reaches RequestSpin,
 * which starts the spin or first opens the shop or an advertisement; Resume starts the spin after
 * a successful advertisement. InternalSpin obtains the prize, records it as pending and sets the
 * target token that turns the wheel. While it turns, is_blocked_window_token holds back closing
 * and further requests. Once it stops, GrantPrize gives out the pending prize and brings up the
 * panel.
 */
#include "game/screens/wheel/wheel_scenario.h"

#include "game/ads/api/ad_manager.h"
#include "game/game_foundation/formatting/time_formatter.h"
#include "game/screens/api/advertisement.h"
#include "game/shop/api/shop_window.h"
#include "game/window_layer/api/action_type.h"

namespace screens::wheel {

using enum UiElementActionType;
using events::daily_spin::ISpinController;

// The id of the advertising unit, and the name of its placement.
static const std::string wheel_advertisement(ads::AdNames::DailySpinAdKey);

void DailySpinWindowScenario::InitActionsStorage() {
    constexpr auto window = WindowType::DailySpin;
    // A request to close during a turn is dropped, not kept for later.
    AddAction(window, close_window, [this] {
        if (!IsTurning()) CompleteScenario();
    });
    AddAction(window, DailySpinSpinButtonClicked,
              [this](const ICustomObject& type) { RequestSpin(type.GetValue<SpinPriceType>()); });
    AddAction(window, DailySpinNotificationsToggleClicked, [this] {
        // The toggle and the daily spin settings receive the same new value, so they stay in
        // agreement.
        auto& is_on = *view_model_->notifications_toggle_view_model->is_on;
        is_on.SetValue(!is_on.Value());
        daily_spin_.SetIsNotificationsEnabled(is_on.Value());
    });
    // When this action comes before the blocked token changes, the panel is already visible by
    // then, and the handler in OnExecute does not grant again.
    AddAction(window, DailySpinWindowSlotsAnimationDone, [this] { GrantPrize(); });
    AddAction(window, DailySpinWindowHideRewardButtonClicked,
              [this] { view_model_->rewards_panel_view_model->close_spin_rewards_panel_event.Trigger(); });
}

engine::Routine DailySpinWindowScenario::OnExecute() {
    const auto button = [this](SpinPriceType type) {
        ISpinController& controller = Controller(type);
        // The controller is asked for a price for gems alone; the other buttons get 0.
        return std::make_shared<DailySpinSpinViewModel>(controller.IsSpinAvailableToken(), type,
                                                        type == SpinPriceType::Gems ? controller.PriceCount() : 0);
    };
    view_model_ = std::make_shared<DailySpinWindowViewModel>(daily_spin_.GetPossibleSpinRewards());
    // The bubbles are added here because they need the preview services, which the constructor of
    // the window's model does not receive.
    for (const auto& prize : view_model_->rewards)
        prize->bubble = std::make_shared<reward_views::RewardBubbleViewModel>(
            previews_, prize->spin_reward_model->reward_model, nullptr, nullptr, "");
    view_model_->free_spin_view_model = button(SpinPriceType::Free);
    view_model_->ad_spin_view_model = button(SpinPriceType::Ad);
    view_model_->gems_spin_view_model = button(SpinPriceType::Gems);
    // The label is built on the scenario's own text token. FollowFreeSpinTimer can thus move to
    // another timer without a new label model.
    view_model_->free_spin_timer_view_model =
        std::make_shared<labels::CommonLocalizationParamsViewModel>(HeldValue<std::string>(free_timer_value_token_));
    view_model_->notifications_toggle_view_model = std::make_shared<controls::ToggleViewModel>(
        DailySpinNotificationsToggleClicked, daily_spin_.IsNotificationsEnabled());

    // The first call sets the text before the window opens; the subscription covers a later change
    // of timer.
    FollowFreeSpinTimer();
    subscriptions += Controller(SpinPriceType::Free)
                         .ResetSpinsCountTimer()
                         .ModelChanged.Subscribe(this, &DailySpinWindowScenario::FollowFreeSpinTimer);
    subscriptions += view_model_->is_blocked_window_token.Changed.Subscribe([this](bool turns) {
        // The action that tells of the stop is lost under another scenario's window.
        if (!turns && !view_model_->rewards_panel_view_model->is_reward_visible_token.Value()) GrantPrize();
        // Comes after the grant, so when the wheel stops the lock on modal scenarios is lifted
        // with the prize already given.
        KeepPopupsAway(turns);
    });
    // The models and subscriptions above must be ready by now, as the views read the models when
    // they are bound.
    co_await AddWindow(WindowType::DailySpin, view_model_);
}

// Drops the timer's callback, which captures this scenario, and releases the lock on modal
// scenarios even if the wheel still turns. Without a lock the second step does nothing.
engine::Task<> DailySpinWindowScenario::Finish() {
    free_timer_ = {};
    KeepPopupsAway(false);
    return BaseWindowScenario::Finish();
}

// Callers can use the reference without a check for null. OnExecute asks for all three kinds, so a
// missing controller stops it before the window is added.
ISpinController& DailySpinWindowScenario::Controller(SpinPriceType type) const {
    if (ISpinController* const controller = daily_spin_.GetSpinController(type)) return *controller;
    throw engine::StateError("the wheel can't be turned for " + engine::ToText(type));
}

void DailySpinWindowScenario::FollowFreeSpinTimer() {
    const auto show = [this](engine::TimeSpan left) {
        free_timer_value_token_.SetValue(game_foundation::formatting::TimeFormatter::ToPlumtileTimeString(left));
    };
    const events::ResetTimer& timer = Controller(SpinPriceType::Free).ResetSpinsCountTimer().Value();
    // The assignment replaces the subscription to the previous timer, so an old timer no longer
    // writes to the text. With no timer there is nothing to follow, and the next line shows a zero
    // time.
    free_timer_ = timer ? timer->TimeLeftToken().Changed.Subscribe(show) : engine::Subscription();
    show(timer ? timer->TimeLeftToken().Value() : engine::TimeSpan());
}

void DailySpinWindowScenario::KeepPopupsAway(bool keeps_away) {
    // The exchange returns the old state, and a repeated call ends here. Calls with true, true,
    // false add one lock and remove one.
    if (std::exchange(keeps_popups_away_, keeps_away) == keeps_away) return;
    keeps_away ? AddModalScenariosLock(this) : RemoveModalScenariosLock(this);
}

// --- a turn ---

void DailySpinWindowScenario::RequestSpin(SpinPriceType type) {
    if (IsTurning()) return;
    ISpinController& controller = Controller(type);
    // The request ends with the shop. Resume starts no spin for gems, so the player has to press
    // the button again after buying.
    if (type == SpinPriceType::Gems && !controller.IsEnoughResourcesForSpinToken().Value())
        return AddModalScenario(
            ScenarioType::Shop,
            shop::ShopWindowScenarioModel{ScenarioToken(), game_foundation::user_data::UserProfileItemType::Gems});
    // Nothing is spun yet: Resume does that when the advertisement's result comes back.
    if (type == SpinPriceType::Ad)
        return AddModalScenario(ScenarioType::Advertisement,
                                AdvertisementScenarioModel{wheel_advertisement, wheel_advertisement, ScenarioToken()});
    // Free spins, and gem spins with enough gems, get here. The task is detached, as this function
    // does not wait for it.
    InternalSpin(controller).Detach();
}

void DailySpinWindowScenario::Resume(const ResumeScenarioModel& model) {
    BaseWindowScenario::Resume(model);
    const auto* const ad = model.Result<AdvertisementScenarioResult>();
    // The pointer is null when another kind of scenario has ended, such as the shop. The id must
    // match too, so an advertisement shown for some other purpose starts no spin here.
    if (ad && ad->result && ad->ad_id == wheel_advertisement) InternalSpin(Controller(SpinPriceType::Ad)).Detach();
}

engine::Task<> DailySpinWindowScenario::InternalSpin(ISpinController& controller) {
    // Keeps the model alive over the wait, together with the list of prizes that Spin is given.
    const auto view_model = view_model_;
    const SpinRewardModel* const prize = co_await controller.Spin(view_model->possible_spin_rewards);
    // Without a prize nothing is recorded and the wheel stays still.
    if (!prize) co_return;
    PromisePrize(*prize);
    // The last prize may still be shown, and for the same prize again the wheel would not turn.
    view_model->rewards_panel_view_model->is_reward_visible_token.SetValue(false);
    view_model->TargetSpinRewardToken().SetValue(nullptr);
    view_model->TargetSpinRewardToken().SetValue(prize);
}

// IsPromised and GrantPrize find the entry by this same transaction id, so all three must use the
// same constant.
void DailySpinWindowScenario::PromisePrize(const SpinRewardModel& prize) {
    ungiven_rewards_.StartRewardTransaction(prize.reward_model,
                                            {economy::rewards::RewardModificationReason::DailySpin, "daily_spin"},
                                            DailySpinRewardTransactionId);
}

// Compares content, not addresses: an entry matches if it has the wheel's transaction id and
// exactly one reward, with the same key and amount. A pending 50 does not stand for a prize of
// 100.
bool DailySpinWindowScenario::IsPromised(const SpinRewardModel& prize) const {
    return std::ranges::any_of(ungiven_rewards_.UngivenRewards(), [&](const auto& entry) {
        const auto& rewards = entry.rewards.rewards;
        return entry.transaction_id == DailySpinRewardTransactionId && rewards.size() == 1 &&
               rewards[0].HandlerKey() == prize.reward_model.HandlerKey() &&
               rewards[0].amount == prize.reward_model.amount;
    });
}

void DailySpinWindowScenario::GrantPrize() {
    // A profile that has come from another device while the wheel turned knows nothing of this prize.
    const SpinRewardModel* const prize = view_model_->TargetSpinRewardToken().Value();
    // Recording it again gives the grant below an entry to find; otherwise the panel would show a
    // prize that was not given. A prize still pending is not recorded twice.
    if (prize && !IsPromised(*prize)) PromisePrize(*prize);
    // The prize of an earlier turn that was cut short may still wait before this one.
    GrantUngivenRewards(ungiven_rewards_, rewards_, DailySpinRewardTransactionId);
    deferred_rewards_.ClearAll();
    // Comes last, so the panel appears after the grant. The flag also tells the handler in
    // OnExecute that this turn has been dealt with.
    view_model_->rewards_panel_view_model->is_reward_visible_token.SetValue(true);
}

} // namespace screens::wheel
