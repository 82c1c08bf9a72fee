/*
 * Redraws the whole energy panel from the current state of its services whenever one of them, or
 * the texts, report a change. The events carry no data into the drawing: they all end in
 * `Refresh`, which reads everything anew. A deferred reward of this panel's own currency sets
 * `is_frozen_`, which makes `Refresh` do nothing until `Thaw` lifts it and redraws.
 */
#include "game/window_layer/hud/energy_panel.h"

#include "engine/texts/texts.h"
#include "game/game_foundation/formatting/time_formatter.h"
#include "game/window_layer/api/action_type.h"

namespace window_layer::hud {

using engine::texts::Texts;
using game_foundation::formatting::TimeFormatter;

void EnergyPanelView::OnButtonsSubscribe(ButtonsPool&) {
    SendOnClick(add_button, UiElementActionType::HudAddCurrencyClicked,
                ICustomObject(ViewModel().user_profile_item.ProfileItemType()));
    // Takes any arguments, so one handler fits events of different kinds.
    const auto refresh = [this](const auto&...) { Refresh(); };
    subscriptions += GetWorld().Part<Texts>().Changed.Subscribe(refresh);
    subscriptions += ViewModel().unlimited_energy_manager.TimeUpdated.Subscribe(refresh);
    subscriptions += ViewModel().unlimited_energy_manager.Changed.Subscribe(refresh);
    subscriptions += ViewModel().user_profile_item.Updated.Subscribe(refresh);
    subscriptions += ViewModel().energy_refill_controller.Updated.Subscribe(refresh);
    WatchRewards();
}

void EnergyPanelView::WatchRewards() {
    const std::string own = engine::ToText(ViewModel().user_profile_item.ProfileItemType());
    auto& storage = ViewModel().reward_deferred_storage;
    // `own` is copied because the handler outlives this method. With `|=`, the key of another
    // currency leaves an existing freeze in place.
    subscriptions += storage.Added.Subscribe([this, own](const std::string& key) { is_frozen_ |= key == own; });
    subscriptions += storage.Cleared.Subscribe([this, own](const std::string& key) {
        if (key == own) Thaw();
    });
    subscriptions +=
        ViewModel().deferred_animations_manager.DeferredActionsDone.Subscribe([this, own, &storage](const auto& name) {
            if (name != own) return;
            Thaw();
            storage.Clear(own);
        });
}

void EnergyPanelView::Thaw() {
    is_frozen_ = false;
    Refresh();
}

void EnergyPanelView::Refresh() {
    // Skipped changes are not lost, since `Thaw` draws from the values of that moment.
    if (is_frozen_) return;
    const auto& unlimited = ViewModel().unlimited_energy_manager;
    const auto& refill = ViewModel().energy_refill_controller;
    infinity_icon->SetActive(unlimited.IsActive());
    // While energy is unlimited the timer counts down that period, and `amount_label` keeps its
    // last text.
    if (unlimited.IsActive()) {
        timer_label->GetObject().SetActive(true);
        timer_label->SetText(TimeFormatter::ToCounterTimeString(unlimited.TimeLeft()));
    } else {
        amount_label->SetText(engine::ToText(ViewModel().user_profile_item.Value()));
        // The refill controller decides between countdown and text, not the amount of energy.
        timer_label->SetText(refill.EnergyRefillingIsActive()
                                 ? TimeFormatter::ToCounterTimeString(refill.EnergyRefillTimeLeft())
                                 : GetWorld().Part<Texts>().Find("UI/Lives_counter_Full"));
    }
    const bool needs_more = !ViewModel().energy_flow_controller.CanSpendEnergy();
    if (add_button) add_button->SetInteractable(needs_more);
    if (add_button_image) add_button_image->SetActive(needs_more);
}

} // namespace window_layer::hud
