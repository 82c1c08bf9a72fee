/*
 * Runs the ladder of rewards and binds its views. OnExecute makes one view model for each step,
 * sets their states and opens the window. The button opens an advertisement as a modal scenario,
 * and Resume claims the reward if that went well. News from the ladder then leads back to
 * UpdateVisualState, which changes the existing view models, and the views follow those.
 */
#include "game/feature_windows/offer_windows/ladder_window.h"

#include "game/screens/api/advertisement.h"
#include "game/window_layer/api/action_type.h"

namespace feature_windows::offer_windows {

// --- the scenario ---

void LadderedOfferWindowScenario::InitActionsStorage() {
    CompleteOnClose(WindowType::LadderedOffer);
    AddAction(WindowType::LadderedOffer, UiElementActionType::LadderedOfferWindowWatchAdButtonClicked, [this] {
        AddModalScenario(ScenarioType::Advertisement,
                         screens::AdvertisementScenarioModel{"laddered_offer", "LadderedOffer", ScenarioToken()});
    });
}

Routine LadderedOfferWindowScenario::OnExecute() {
    view_model_ = {std::make_shared<LadderedOfferWatchAdButtonViewModel>(reset_feature_timer_)};
    // The list is built once. Later updates only change states by position, so the order here must
    // agree with the index the ladder reports.
    for (const auto& step : ladder_.AllRewards())
        view_model_.rewards.push_back(std::make_shared<LadderedOfferRewardViewModel>(services_, step.reward_model));
    // Runs before the window is added, so the views are first bound to real states.
    UpdateVisualState();
    subscriptions += ladder_.RewardsUpdated.Subscribe([this] { UpdateVisualState(); });
    co_await AddWindow(WindowType::LadderedOffer, view_model_);
}

void LadderedOfferWindowScenario::UpdateVisualState() {
    // With five steps and index 2, steps 0 and 1 are received, 2 is current, 3 and 4 are
    // unavailable, and the button is on. Index 5 makes all of them received and turns the button
    // off. No index makes all unavailable, also with the button off.
    const std::optional<int> next = ladder_.GetAvailableRewardIndex();
    const int steps = int(view_model_.rewards.size());
    // This method runs again after each update, so a countdown from an earlier run is stopped
    // before a new one starts.
    reset_feature_timer_.Stop();
    reset_feature_timer_.Start(ladder_.ResetTime());
    view_model_.watch_ad_button->is_button_interactable_token.SetValue(next && *next < steps);
    for (int step = 0; step < steps; ++step)
        view_model_.rewards[step]->state.SetValue(!next || step > *next ? StepState::Unavailable
                                                  : step == *next       ? StepState::Current
                                                                        : StepState::Received);
}

void LadderedOfferWindowScenario::Resume(const ResumeScenarioModel& model) {
    BaseWindowScenario::Resume(model);
    // The result pointer is null when the scenario that ended was not an advertisement, so it is
    // tested before its own flag is read. The rows are not touched here; that is left to the
    // subscription to RewardsUpdated.
    if (const auto* const ad = model.Result<screens::AdvertisementScenarioResult>(); ad && ad->result)
        ladder_.ReceiveAvailableReward();
}

engine::Task<> LadderedOfferWindowScenario::Finish() {
    co_await BaseWindowScenario::Finish();
    // Stopped only after the base class has finished, so the countdown goes on until then.
    reset_feature_timer_.Stop();
}

// --- the views ---

void LadderedOfferRewardStateView::Bind(BindingsProvider& bindings) {
    bindings.BindInstance(icon_).ToModel(PictureOf(ViewModel().reward_visual_data_model.visual_id));
    amount_label_->SetText(engine::ToText(ViewModel().reward_model.amount));
}

void LadderedOfferRewardView::Bind(BindingsProvider& bindings) {
    // Binds one of the three state views to the shared view model. The inner lambda takes "state"
    // by value, because it is called again on later changes, when this call is long over.
    const auto show_in = [&](StepState state, const Ref<LadderedOfferRewardStateView>& view) {
        bindings.BindInstance(view)
            .ToModel(SharedViewModel())
            .ToState([this, state] { return ViewModel().state.Value() == state; })
            .UpdateWhen(ViewModel().state);
    };
    show_in(StepState::Current, current_state_view_);
    show_in(StepState::Received, received_state_view_);
    show_in(StepState::Unavailable, unavailable_state_view_);
    bindings.BindInstance(bubble_).ToModel(ViewModel().bubble);
}

void LadderedOfferWatchAdButtonView::Bind(BindingsProvider& bindings) {
    auto& has_step = ViewModel().is_button_interactable_token;
    // Keeps a reference to the token inside the view model, not a copy of its value, so each check
    // sees the current one.
    const auto is_over = [&has_step] { return !has_step.Value(); };
    bindings.BindInstance(active_ads_scene_object_).ToState(has_step);
    bindings.BindInstance(inactive_ads_scene_object_).ToState(is_over).UpdateWhen(has_step);
    bindings.BindInstance(timer_view_)
        .ToModel(std::make_shared<labels::TimerViewModel>(ViewModel().reset_timer))
        .ToState(is_over)
        .UpdateWhen(has_step);
}

void LadderedOfferWindowView::Bind(BindingsProvider& bindings) {
    bindings.BindInstance(watch_ad_button_view_).ToModel(ViewModel().watch_ad_button);
    const auto& steps = ViewModel().rewards;
    // The index is unsigned, so it is tested before it is lowered and never goes below zero. Three
    // steps give Step3, separator, Step2, separator, Step1; a single step gets no separator, and
    // an empty list makes nothing.
    for (std::size_t i = steps.size(); i-- > 0;) {
        if (i + 1 < steps.size()) bindings.BindBlueprint(rewards_separator_).ToHierarchy(rewards_parent_);
        const RewardModel& reward = steps[i]->reward_model;
        // Reward and amount together choose the template, so a new amount of a known reward needs
        // a skin of its own.
        const auto skin = content_skins_provider_->GetTemplate(reward.reward + "_" + engine::ToText(reward.amount));
        bindings.BindBlueprint<LadderedOfferRewardView>(skin)
            .ToModel(steps[i])
            .ToHierarchy(rewards_parent_)
            .WithName("Step" + std::to_string(i + 1));
    }
}

} // namespace feature_windows::offer_windows
