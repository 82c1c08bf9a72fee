#pragma once

#include "engine/ui/image.h"
#include "library/ui_framework/windows/extended_controls.h"

namespace window_layer::controls {

// The button of the game's windows. It also reports clicks while it can't be used, and then sets the trigger
// "PressedDisabled" of its animator.
class ExtendedButton final : public ui_framework::windows::ExtendedButton {
public:
    engine::ui::ControlEvent<> onClickNotInteractable;
    void RemoveAllListeners();

    void OnPointerClick(const engine::ui::PointerEvent& event) override;

    static void Describe(auto& type) {
        type.template Base<ui_framework::windows::ExtendedButton>();
        type.Field("click_not_interactable", &ExtendedButton::onClickNotInteractable);
    }
};

// Gives further graphics the colour of a button's state, as the button does with its own graphic.
class AddedGraphicsExtendedButton final : public engine::scene::Component {
public:
    engine::Ref<ExtendedButton> extended_button;
    std::vector<engine::Ref<engine::ui::Graphic>> added_graphics;

    void Awake() override;

    static void Describe(auto& type) {
        type.Field("extended_button", &AddedGraphicsExtendedButton::extended_button);
        type.Field("added_graphics", &AddedGraphicsExtendedButton::added_graphics);
    }

private:
    void PaintOn(engine::Event<>& event, engine::ui::ControlState state);

    engine::Subscriptions touches_;
};

} // namespace window_layer::controls
