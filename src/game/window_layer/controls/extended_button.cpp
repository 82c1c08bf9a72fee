/*
 * Splits the clicks on a button by whether it can be used, and paints further graphics to match
 * its state. The two classes meet in the button's press, release and hover events, to which the
 * second subscribes when it wakes.
 */
#include "game/window_layer/controls/extended_button.h"

#include "engine/animation/animator.h"

namespace window_layer::controls {

using engine::ui::ControlState;

void ExtendedButton::RemoveAllListeners() {
    ui_framework::windows::ExtendedButton::RemoveAllListeners();
    onClickNotInteractable.RemoveAllListeners();
}

void ExtendedButton::OnPointerClick(const engine::ui::PointerEvent& event) {
    // Other mouse buttons, and a button that is disabled or hidden, raise neither event.
    if (event.button != engine::ui::PointerButton::Primary || !IsActiveAndEnabled()) return;
    if (CanInteract()) return onClick.Raise();
    // Set before the listeners are called: they may hide the button, and the trigger would wait until it is shown
    // again.
    if (auto* const animator = GetObject().Get<engine::animation::Animator>()) animator->SetTrigger("PressedDisabled");
    onClickNotInteractable.Raise();
}

void AddedGraphicsExtendedButton::Awake() {
    // Without a button there are no events to follow, so the graphics keep their colours.
    if (!extended_button) return;
    PaintOn(extended_button->onPress, ControlState::Pressed);
    PaintOn(extended_button->onRelease, ControlState::Normal);
    PaintOn(extended_button->onMouseExit, ControlState::Normal);
    PaintOn(extended_button->onMouseEnter, ControlState::Highlighted);
}

void AddedGraphicsExtendedButton::PaintOn(engine::Event<>& event, ControlState state) {
    // The handler uses `this`, so the subscription is kept in a member and doesn't outlive the
    // component.
    touches_ += event.Subscribe([this, state] {
        // The list and the colours are read at each event, so later changes to them count from the
        // next one.
        for (const auto& graphic : added_graphics)
            if (graphic) graphic->state_color = extended_button->colors.Of(state);
    });
}

} // namespace window_layer::controls
