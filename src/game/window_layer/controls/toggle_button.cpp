/*
 * Keeps the two contents of a switch, its graphic and its button in step. The state has no field
 * of its own: `IsOn` reads whether `content_on` is active, so `SetIsOn` changes the contents first
 * and `SwapGraphic` then picks the image by them. Pointer events take a separate path to the
 * button and leave the state alone.
 */
#include "game/window_layer/controls/toggle_button.h"

namespace window_layer::controls {

void ToggleButton::SetIsOn(bool is_on) {
    content_on->SetActive(is_on);
    content_off->SetActive(!is_on);
    SwapGraphic();
}

void ToggleButton::SwapGraphic() {
    // With only one image set, the button keeps the graphic it has.
    if (!image_on || !image_off) return;
    button->graphic = IsOn() ? image_on : image_off;
    // The image may have been put away while it looked pressed.
    button->Refresh(engine::ui::StateChange::Instant);
}

void ToggleButton::OnPointerDown(const PointerEvent& event) {
    if (IsButtonElsewhere()) button->OnPointerDown(event);
}
void ToggleButton::OnPointerUp(const PointerEvent& event) {
    if (IsButtonElsewhere()) button->OnPointerUp(event);
}
void ToggleButton::OnPointerClick(const PointerEvent& event) {
    if (IsButtonElsewhere()) button->OnPointerClick(event);
}
void ToggleButton::OnPointerEnter(const PointerEvent& event) {
    // The button's own record decides, so it is not told of an enter twice, nor of an exit without
    // an enter.
    if (IsButtonElsewhere() && !button->IsPointerEntered()) button->OnPointerEnter(event);
}
void ToggleButton::OnPointerExit(const PointerEvent& event) {
    if (IsButtonElsewhere() && button->IsPointerEntered()) button->OnPointerExit(event);
}

} // namespace window_layer::controls
