// The button of the game's windows, and what goes with it.
#pragma once

#include "engine/ui/image.h"
#include "library/ui_framework/windows/extended_controls.h"

namespace window_layer::controls {

// Also tells when it is clicked in vain, and lets its animator refuse with the trigger "PressedDisabled".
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

// Paints more graphics in the colours of a button's states.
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
