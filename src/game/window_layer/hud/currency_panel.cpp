/*
 * Shows a currency's balance and counts up to it when deferred rewards arrive. `target_` is the
 * number to reach and `shown_` the one on the label. `ShowBalance` sets both at once, less what is
 * still deferred, whenever the profile item changes; `TryAnimate` starts `Count` from `shown_`
 * once nothing is deferred. Only one count may run, so each path stops the old one before it shows
 * or starts another.
 */
#include "game/window_layer/hud/currency_panel.h"

#include "engine/scene/world.h"
#include "game/window_layer/api/action_type.h"

namespace window_layer::hud {

void CurrencyPanelView::Bind(BindingsProvider& bindings) {
    // These refer to the model's values and not to locals, so the lambda below can still use them
    // after `Bind` returns.
    auto &interactable = *ViewModel().interactable, &is_sale = *ViewModel().is_sale;
    if (plus_icon)
        bindings.BindInstance(plus_icon)
            .ToModel(EmptyUiElementViewModel::Empty())
            .ToState([&] { return interactable.Value() && !is_sale.Value(); })
            .UpdateWhen(interactable, is_sale);
    if (sale_holder) bindings.BindInstance(sale_holder).ToModel(EmptyUiElementViewModel::Empty()).ToState(is_sale);
}

void CurrencyPanelView::OnButtonsSubscribe(ButtonsPool&) {
    SendOnClick(add_button, UiElementActionType::HudAddCurrencyClicked,
                ICustomObject(ViewModel().user_profile_item.ProfileItemType()));
}

void CurrencyPanelView::OnStartActive() {
    ShowBalance();
    auto& storage = ViewModel().reward_deferred_storage;
    subscriptions += ViewModel().user_profile_item.Updated.Subscribe([this](const auto&) { ShowBalance(); });
    subscriptions += ViewModel().user_profile_item.Loaded.Subscribe([this] { ShowBalance(); });
    for (auto* const event : {&storage.Added, &storage.Cleared})
        subscriptions += event->Subscribe([this, &storage](const std::string& key) {
            // Handler locks hold back only this path: the handler of `DeferredActionsDone` below
            // does not ask about them.
            if (key == Key() && !storage.HasHandlerLocks()) TryAnimate();
        });
    subscriptions +=
        ViewModel().deferred_animations_manager.DeferredActionsDone.Subscribe([this, &storage](const auto& name) {
            if (name != Key()) return;
            storage.Clear(name);
            // Listeners to the clearing may have stopped this view, which leaves no subscriptions
            // and nothing to animate.
            if (!subscriptions.IsEmpty()) TryAnimate();
        });
    if (!add_button) return;
    if (!was_interactable_) was_interactable_ = add_button->IsInteractable();
    add_button->SetInteractable(*was_interactable_);
    subscriptions +=
        ViewModel().interactable->Changed.Subscribe([this](bool now) { add_button->SetInteractable(now); });
}

void CurrencyPanelView::ShowBalance() {
    // With a balance of 120 and 20 of it deferred, the label says 100 until the reward is cleared.
    target_ =
        engine::SaturatedSum(ViewModel().user_profile_item.Value(), -ViewModel().reward_deferred_storage.Get(Key()));
    // A running count would end on an earlier balance.
    StopRoutine(count_);
    ShowAmount(target_);
}

void CurrencyPanelView::TryAnimate() {
    // Part of the reward is still held back, so the number waits for the rest.
    if (ViewModel().reward_deferred_storage.Get(Key()) > 0) return;
    target_ = ViewModel().user_profile_item.Value();
    if (target_ == shown_) return;
    StopRoutine(count_);
    // A view that is not active gets the final number without a count.
    if (!IsActiveAndEnabled()) return ShowAmount(target_);
    if (animator) animator->SetTrigger("Received");
    count_ = StartRoutine(Count());
}

engine::Routine CurrencyPanelView::Count() {
    const double start = shown_;
    for (float passed = 0; passed < count_duration;) {
        passed += GetWorld().LastStep().scaled;
        // Going from 100 to 120 in one second, 0.26 seconds give 5.2 + 100, rounded up to 106. The
        // cap at 1 keeps a long frame from passing the target.
        ShowAmount(int(std::ceil(std::min(passed / count_duration, 1.f) * (target_ - start) + start)));
        co_await engine::NextFrame();
    }
    // Needed when `count_duration` is zero or less, as the loop then never runs.
    ShowAmount(target_);
}

// Called when the view is disabled or stops, so a broken-off count does not leave a number
// halfway.
void CurrencyPanelView::FinishCount() {
    StopRoutine(count_);
    if (shown_ != target_) ShowAmount(target_);
}

void CurrencyPanelView::ShowAmount(int amount) {
    shown_ = amount;
    if (amount_label) amount_label->SetText(engine::ToText(amount));
}

void HudPanelView::Bind(BindingsProvider& bindings) {
    bindings.BindInstance(gold_panel).ToModel(ViewModel().gold_model);
    bindings.BindInstance(gems_panel).ToModel(ViewModel().gems_model);
}

} // namespace window_layer::hud
