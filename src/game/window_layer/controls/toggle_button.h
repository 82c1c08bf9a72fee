#pragma once

#include "game/window_layer/controls/extended_button.h"

namespace window_layer::controls {

// A button with two faces. It does not switch by itself: whoever hears the button's click decides.
class ToggleButton final : public engine::scene::Component,
                           public engine::ui::IPressReceiver,
                           public engine::ui::IHoverReceiver {
    using PointerEvent = engine::ui::PointerEvent;

public:
    // Its events are those of this button.
    engine::Ref<ExtendedButton> button;
    engine::Ref<engine::scene::SceneObject> content_on, content_off;
    // With both, the one that is seen shows the button's state.
    engine::Ref<engine::ui::Image> image_on, image_off;

    bool IsOn() const { return content_on->IsActiveSelf(); }
    void SetIsOn(bool is_on);
    bool IsButtonPressed() const { return button->IsButtonPressed(); }
    void RemoveAllListeners() { button->RemoveAllListeners(); }

    void Awake() override { SwapGraphic(); }
    // Handed on to the button, unless it has heard of the touch itself.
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
