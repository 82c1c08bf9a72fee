// Buttons, toggles and sliders.
#pragma once

#include "engine/animation/tween.h"
#include "engine/graphics/resources/sprite.h"
#include "engine/ui/control_event.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointer.h"

namespace engine::ui {

NAMED_ENUM(ControlState, int, Normal, Highlighted, Pressed, Disabled)
NAMED_ENUM(ControlLook, int, Plain, Colors, Sprites)
enum class StateChange { Animated, Instant };

// The tint of a control's graphic in each state.
struct StateColors {
    Color normal, highlighted, pressed{0.86f, 0.86f, 0.86f, 1}, disabled{1, 1, 1, 0.5f};
    float seconds = 0.1f;

    Color Of(ControlState state) const;
    static void Describe(auto& type) {
        type.Field("normal", &StateColors::normal);
        type.Field("highlighted", &StateColors::highlighted);
        type.Field("pressed", &StateColors::pressed);
        type.Field("disabled", &StateColors::disabled);
        type.Field("seconds", &StateColors::seconds);
    }
};
// The sprite of a control's graphic in each state. Null is the graphic's own sprite.
struct StateSprites {
    std::shared_ptr<graphics::Sprite> highlighted, pressed, disabled;

    static void Describe(auto& type) {
        type.Field("highlighted", &StateSprites::highlighted);
        type.Field("pressed", &StateSprites::pressed);
        type.Field("disabled", &StateSprites::disabled);
    }
};

// The base of all controls, which shows whether the control is pressed or disabled. A control can be used while it and
// all canvas groups above it are interactable.
class Control : public scene::Component, public IPressReceiver, public IHoverReceiver {
public:
    ControlLook look = ControlLook::Colors;
    StateColors colors;
    StateSprites sprites;
    // The graphic that shows the state.
    Ref<Graphic> graphic;
    // The object on a button's face, which sinks by `sink` canvas units while the button is pressed.
    Ref<scene::SceneObject> content;
    float sink = 8;

    // Whether the control itself is switched on, whatever the canvas groups above it say.
    bool IsInteractable() const { return is_interactable_; }
    void SetInteractable(bool is_interactable);
    // Whether the control and all canvas groups above it are interactable.
    bool CanInteract() const;

    ControlState State() const { return state_; }
    void ShowState(ControlState state, StateChange change = StateChange::Animated);
    // Shows the present state.
    void Refresh(StateChange change = StateChange::Animated);

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;
    void OnEnable() override { Refresh(StateChange::Instant); }
    void OnDisable() override;
    void OnAnimated() override { Refresh(); }

    static void Describe(auto& type) {
        type.Field("look", &Control::look);
        type.Field("colors", &Control::colors);
        type.Field("sprites", &Control::sprites);
        type.Field("graphic", &Control::graphic);
        type.Field("content", &Control::content);
        type.Field("sink", &Control::sink);
        type.Field("interactable", &Control::is_interactable_);
        type.Operation("SetInteractable", &Control::SetInteractable);
    }

protected:
    // Whether a finger presses the control, and whether one is over it.
    bool is_pressed_ = false, is_entered_ = false;

private:
    void Sink(float depth);

    bool is_interactable_ = true;
    ControlState state_ = ControlState::Normal;
    float sunk_ = 0;
    animation::Tween fade_;
};

class Button : public Control {
public:
    // Raised by a click. Code may raise it as well, also while the button can't be used.
    ControlEvent<> onClick;

    void OnPointerClick(const PointerEvent& event) override;

    static void Describe(auto& type) {
        type.template Base<Control>();
        type.Field("click", &Button::onClick);
    }
};

class Toggle : public Control {
public:
    ControlEvent<bool> ValueChanged;
    // Shown while the toggle is on.
    Ref<Graphic> mark;
    // Slides to the right end of its parent when the toggle is switched on, and back to the left.
    Ref<RectTransform> knob;

    bool IsOn() const { return is_on_; }
    // Raises `ValueChanged` when that is a change.
    void SetIsOn(bool is_on);

    void OnPointerClick(const PointerEvent& event) override;
    void OnEnable() override;
    void OnAnimated() override;

    static void Describe(auto& type) {
        type.template Base<Control>();
        type.Field("changed", &Toggle::ValueChanged);
        type.Field("mark", &Toggle::mark);
        type.Field("knob", &Toggle::knob);
        type.Field("on", &Toggle::is_on_);
        type.Operation("SetIsOn", &Toggle::SetIsOn);
    }

private:
    void ShowValue(float part);

    bool is_on_ = false;
    float shown_part_ = 0;
    animation::Tween slide_;
};

// Keeps exactly one of the toggles below its object switched on.
struct ToggleGroup final : scene::Component {
    bool allows_none = false;
    static void Describe(auto& type) { type.Field("allows_none", &ToggleGroup::allows_none); }
};

// Shows a number, and lets the player choose it while it is interactable.
class Slider : public Control, public IDragReceiver {
public:
    ControlEvent<float> ValueChanged;
    // `fill` grows from the left end of its parent, and `handle` moves along it.
    Ref<RectTransform> fill, handle;

    float Value() const { return value_; }
    // Limits the value to the range, and raises `ValueChanged` when that is a change.
    void SetValue(float value);
    float Minimum() const { return minimum_; }
    float Maximum() const { return maximum_; }
    void SetRange(float minimum, float maximum);

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEnable() override;
    void OnAnimated() override;

    static void Describe(auto& type) {
        type.template Base<Control>();
        type.Field("changed", &Slider::ValueChanged);
        type.Field("fill", &Slider::fill);
        type.Field("handle", &Slider::handle);
        type.Field("minimum", &Slider::minimum_);
        type.Field("maximum", &Slider::maximum_);
        type.Field("value", &Slider::value_);
        type.Field("whole_numbers", &Slider::whole_numbers_);
        type.Operation("SetValue", &Slider::SetValue);
    }

private:
    // Where along the slider the finger is, from 0 to 1.
    float PartAt(const PointerEvent& event) const;
    void ShowValue();

    float minimum_ = 0, maximum_ = 1, value_ = 0;
    bool whole_numbers_ = false;
    float grip_ = 0; // from the handle's middle to the finger that holds it
};

} // namespace engine::ui
