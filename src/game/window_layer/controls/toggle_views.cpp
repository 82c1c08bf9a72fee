/*
 * Ties two kinds of switch to a flag in the view model, in opposite directions. `ToggleView`
 * follows the flag with its animator and sends the flag along with a click, while
 * `SimpleToggleView` writes the toggle's new value into the flag.
 */
#include "game/window_layer/controls/toggle_views.h"

namespace window_layer::controls {

void ToggleView::OnStartActive() {
    subscriptions += ViewModel().is_on->ModelChanged.Subscribe(this, &ToggleView::Show);
}

void ToggleView::OnButtonsSubscribe(ButtonsPool&) {
    SendOnClick(toggle_button, ViewModel().action_type, ICustomObject(ViewModel().is_on));
}

void ToggleView::Show() { animator->SetFlag("IsOn", ViewModel().is_on->Value()); }

void SimpleToggleView::OnStartActive() {
    // Set before subscribing, so that showing the model's value cannot come back through `Tell` as
    // a switch by the player.
    toggle_button->SetIsOn(ViewModel().is_on->Value());
    subscriptions += toggle_button->ValueChanged.Subscribe(this, &SimpleToggleView::Tell);
}

void SimpleToggleView::Tell(bool is_on) {
    // Who listens to the flag may give the view another model.
    const ToggleViewModel model = ViewModel();
    // The flag changes before the action goes out, so whoever handles the action already reads the
    // new value.
    model.is_on->SetValue(is_on);
    OnActionDone(model.action_type, ICustomObject(is_on));
}

} // namespace window_layer::controls
