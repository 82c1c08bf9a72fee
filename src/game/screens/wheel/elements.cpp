/*
 * Binds the parts of the wheel's window to their models and turns clicks into actions. The panel
 * builds the view of the won prize from a template chosen by reward id. Its hide button sends an
 * action and closes nothing by itself: closing starts with the event in the panel's model. After
 * the closing animation the panel resets its model.
 */
#include "game/screens/wheel/elements.h"

#include "game/game_foundation/helpers/animations.h"
#include "game/window_layer/api/action_type.h"

namespace screens::wheel {

void DailySpinSpinView::Bind(BindingsProvider& bindings) {
    if (price_amount_label_) bindings.BindInstance(price_amount_label_).ToModel(ViewModel().price_amount_view_model);
}

void DailySpinSpinView::OnButtonsSubscribe(ButtonsPool&) {
    // The kind of payment travels with the click, so one action serves for all kinds. The scenario
    // reads it back as SpinPriceType.
    SendOnClick(spin_button_, UiElementActionType::DailySpinSpinButtonClicked,
                ICustomObject(ViewModel().spin_price_type));
}

void DailySpinRewardView::Bind(BindingsProvider& bindings) {
    bindings.BindInstance(amount_label_).ToModel(ViewModel().amount_text_view_model);
    if (glow_scene_object_) bindings.BindInstance(glow_scene_object_).ToState(ViewModel().is_glow_visible);
    if (bubble_) bindings.BindInstance(bubble_).ToModel(ViewModel().bubble);
}

// The panel is bound anew each time that it comes up, and its prize stays the same for that long.
void DailySpinRewardsPanelView::Bind(BindingsProvider& bindings) {
    const SpinRewardModel* const prize = ViewModel().reward_token.Value();
    if (!prize) return;
    const auto model = std::make_shared<DailySpinRewardViewModel>(*prize, DailySpinRewardViewModel::Glow::No);
    bindings.BindReference<DailySpinRewardView>(template_references_->GetReferenceOrDefault(model->reward_id))
        .ToModel(model)
        .ToHierarchy(rewards_parent_)
        .DestroyOnClear();
}

void DailySpinRewardsPanelView::OnButtonsSubscribe(ButtonsPool&) {
    SendOnClick(hide_rewards_button_, UiElementActionType::DailySpinWindowHideRewardButtonClicked);
}

void DailySpinRewardsPanelView::OnStartActive() {
    // Without this reset, a panel shown a second time would ignore its close event.
    is_closing_ = false;
    subscriptions += ViewModel().close_spin_rewards_panel_event.Event.Subscribe([this] {
        // The exchange returns the old flag, so a second event during the animation starts no
        // second routine.
        if (!std::exchange(is_closing_, true)) StartRoutine(Close());
    });
}

engine::Routine DailySpinRewardsPanelView::Close() {
    // This shared pointer keeps the model alive over the wait, for the two resets that follow.
    const auto model = SharedViewModel();
    animator_->SetTrigger(close_animation_trigger_name_);
    co_await game_foundation::helpers::WaitForAnimatorState(animator_, closed_animation_state_name_);
    model->is_reward_visible_token.SetValue(false);
    model->reward_token.SetValue(nullptr);
}

} // namespace screens::wheel
