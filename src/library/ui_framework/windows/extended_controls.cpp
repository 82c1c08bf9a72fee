/*
 * Adds press, release, enter and exit events around the base button's pointer handling. A button
 * that is not interactable ignores the start of a press or hover, but the end still reaches the
 * base class, because the button may have been disabled in between.
 */
#include "library/ui_framework/windows/extended_controls.h"

namespace ui_framework::windows {

using engine::ui::Button;
using engine::ui::PointerEvent;

void ExtendedButton::RemoveAllListeners() {
    for (auto* const event : {&onClick, &onPress, &onRelease, &onMouseEnter, &onMouseExit}) event->RemoveAllListeners();
}

void ExtendedButton::OnPointerDown(const PointerEvent& event) {
    if (!IsInteractable()) return;
    Button::OnPointerDown(event);
    onPress.Raise();
}
void ExtendedButton::OnPointerUp(const PointerEvent& event) {
    Button::OnPointerUp(event);
    if (IsInteractable()) onRelease.Raise();
}
void ExtendedButton::OnPointerEnter(const PointerEvent& event) {
    if (!IsInteractable()) return;
    Button::OnPointerEnter(event);
    onMouseEnter.Raise();
}
void ExtendedButton::OnPointerExit(const PointerEvent& event) {
    Button::OnPointerExit(event);
    if (IsInteractable()) onMouseExit.Raise();
}

} // namespace ui_framework::windows
