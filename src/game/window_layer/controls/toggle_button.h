#pragma once

#include "game/window_layer/controls/extended_button.h"

namespace window_layer::controls {

// A button with one content for "on" and one for "off". A click does not switch it: who listens to the click calls
// `SetIsOn`.
class ToggleButton final : public engine::scene::Component,
                           public engine::ui::IPressReceiver,
                           public engine::ui::IHoverReceiver {
    using PointerEvent = engine::ui::PointerEvent;

public:
    // Listen to the events of this button: `ToggleButton` has none of its own.
    engine::Ref<ExtendedButton> button;
    engine::Ref<engine::scene::SceneObject> content_on, content_off;
    // When both are set, the visible one becomes the graphic that shows whether the button is pressed.
    engine::Ref<engine::ui::Image> image_on, image_off;

    bool IsOn() const { return content_on->IsActiveSelf(); }
    void SetIsOn(bool is_on);
    bool IsButtonPressed() const { return button->IsButtonPressed(); }
    void RemoveAllListeners() { button->RemoveAllListeners(); }

    void Awake() override { SwapGraphic(); }
    // These pass the touch on to `button`, unless that is on the same object and gets the touch itself.
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;

    static void Describe(auto& type) {
        type.Field("button", &ToggleButton::button);
        type.Field("content_on", &ToggleButton::content_on);
        type.Field("content_off", &ToggleButton::content_off);
        type.Field("image_on", &ToggleButton::image_on);
        type.Field("image_off", &ToggleButton::image_off);
        type.Operation("SetIsOn", &ToggleButton::SetIsOn);
    }

private:
    bool IsButtonElsewhere() const { return button && &button->GetObject() != &GetObject(); }
    void SwapGraphic();
};

} // namespace window_layer::controls
