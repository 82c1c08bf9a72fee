// Controls with more pointer events than the engine's own.
#pragma once

#include "engine/ui/control.h"

namespace ui_framework::windows {

// A button that also reports press, release and hover. Each override works together with the base
// class handler, which has to run for the base button to follow the pointer.
class ExtendedButton : public engine::ui::Button {
public:
    // These are raised only while the button is interactable.
    engine::ui::ControlEvent<> onPress, onRelease, onMouseEnter, onMouseExit;
    // Also removes the listeners of the inherited onClick, not just those of the four events
    // above.
    void RemoveAllListeners();
    // Reads the state of the base class. A press that OnPointerDown ignores does not reach the
    // base handler, so it does not count here.
    bool IsButtonPressed() const { return is_pressed_; }
    bool IsPointerEntered() const { return is_entered_; }

    void OnPointerDown(const engine::ui::PointerEvent& event) override;
    void OnPointerUp(const engine::ui::PointerEvent& event) override;
    void OnPointerEnter(const engine::ui::PointerEvent& event) override;
    void OnPointerExit(const engine::ui::PointerEvent& event) override;

    // The names given here are shorter than the members, for example "enter" for onMouseEnter.
    // Data that uses these names depends on them, even if a member is renamed.
    static void Describe(auto& type) {
        type.template Base<engine::ui::Button>();
        type.Field("press", &ExtendedButton::onPress);
        type.Field("release", &ExtendedButton::onRelease);
        type.Field("enter", &ExtendedButton::onMouseEnter);
        type.Field("exit", &ExtendedButton::onMouseExit);
    }
};

// Turns all pointer events of its object into C++ events. Other code may call its operations to pass a touch on.
class PointerEventHandler final : public engine::scene::Component,
                                  public engine::ui::IPressReceiver,
                                  public engine::ui::IDragReceiver,
                                  public engine::ui::IHoverReceiver {
    using PointerEvent = engine::ui::PointerEvent;

public:
    // Listeners receive the same event object that the handler was given, not a copy.
    engine::Event<const PointerEvent&> BeginDrag, Drag, EndDrag, PointerEnter, PointerExit, PointerDown, PointerUp,
        PointerClick;

    // These operations forward without any condition. Unlike the events of ExtendedButton, they do
    // not ask whether a control is interactable, so a listener that cares has to check this
    // itself.
    void OnBeginDrag(const PointerEvent& event) override { BeginDrag.Raise(event); }
    void OnDrag(const PointerEvent& event) override { Drag.Raise(event); }
    void OnEndDrag(const PointerEvent& event) override { EndDrag.Raise(event); }
    void OnPointerEnter(const PointerEvent& event) override { PointerEnter.Raise(event); }
    void OnPointerExit(const PointerEvent& event) override { PointerExit.Raise(event); }
    void OnPointerDown(const PointerEvent& event) override { PointerDown.Raise(event); }
    void OnPointerUp(const PointerEvent& event) override { PointerUp.Raise(event); }
    void OnPointerClick(const PointerEvent& event) override { PointerClick.Raise(event); }
};

} // namespace ui_framework::windows
