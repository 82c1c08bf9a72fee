/*
 * Turns pointer events into the look and value of buttons, toggles and sliders. The base's pointer
 * handlers set flags and call Refresh, which picks one state for ShowState to display. Clicks on a
 * toggle and drags on a slider go through SetIsOn and SetValue, which store the value before they
 * raise ValueChanged, so listeners already read the new one.
 */
#include "engine/ui/control.h"

#include "engine/ui/canvas.h"
#include "engine/ui/image.h"

namespace engine::ui {

Color StateColors::Of(ControlState state) const {
    switch (state) {
        case ControlState::Highlighted:
            return highlighted;
        case ControlState::Pressed:
            return pressed;
        case ControlState::Disabled:
            return disabled;
        default:
            return normal;
    }
}

// --- Control ---

void Control::SetInteractable(bool is_interactable) {
    if (std::exchange(is_interactable_, is_interactable) != is_interactable) Refresh();
}

// Walks up from the control's own object. A group is asked before its ignores_parent_groups
// counts, so a group that is switched off blocks the control even if it shuts out the groups above
// it.
bool Control::CanInteract() const {
    if (!is_interactable_) return false;
    for (const scene::SceneObject* object = &GetObject(); object; object = object->Parent()) {
        const CanvasGroup* const group = object->GetActive<CanvasGroup>();
        if (!group) continue;
        if (!group->IsInteractable()) return false;
        if (group->ignores_parent_groups) break;
    }
    return true;
}

// The order of the tests ranks the states: a control that can't be used looks disabled even under
// a finger, and a press hides the highlight.
void Control::Refresh(StateChange change) {
    ShowState(!CanInteract() ? ControlState::Disabled
              : is_pressed_  ? ControlState::Pressed
              : is_entered_  ? ControlState::Highlighted
                             : ControlState::Normal,
              change);
}

void Control::ShowState(ControlState state, StateChange change) {
    if (!IsActiveAndEnabled()) change = StateChange::Instant;
    state_ = state;
    Sink(state == ControlState::Pressed ? sink : 0);
    Graphic* const shown = graphic.Get();
    if (!shown) return;
    if (look == ControlLook::Sprites)
        if (Image* const image = scene::As<Image>(*shown))
            image->SetStateSprite(state == ControlState::Highlighted ? sprites.highlighted
                                  : state == ControlState::Pressed   ? sprites.pressed
                                  : state == ControlState::Disabled  ? sprites.disabled
                                                                     : nullptr);
    if (look != ControlLook::Colors) return;
    // The old fade must end first, or it would go on writing state_color against the new colour.
    fade_.Kill();
    const Color color = colors.Of(state);
    if (change == StateChange::Instant)
        shown->state_color = color;
    else if (shown->state_color != color)
        fade_ = animation::Change(
                    shown, [shown] { return shown->state_color; }, [shown](Color now) { shown->state_color = now; },
                    color, colors.seconds)
                    .InRealTime();
}

// Moves the content by the difference only, which keeps moves made by others. From 0 to a depth of
// 8 it goes by -8, and back at 0 by +8.
void Control::Sink(float depth) {
    if (depth == sunk_) return;
    if (scene::SceneObject* const object = content.Get())
        object->SetLocalPosition(object->LocalPosition() + Vector3(0, sunk_ - depth));
    sunk_ = depth;
}

void Control::OnPointerDown(const PointerEvent& event) {
    is_pressed_ = true;
    Refresh();
}
void Control::OnPointerUp(const PointerEvent&) {
    is_pressed_ = false;
    Refresh();
}
void Control::OnPointerEnter(const PointerEvent&) {
    is_entered_ = true;
    Refresh();
}
void Control::OnPointerExit(const PointerEvent&) {
    is_entered_ = false;
    Refresh();
}
void Control::OnDisable() {
    // Otherwise a control disabled during a press would look pressed when it is enabled again.
    is_pressed_ = is_entered_ = false;
    Refresh(StateChange::Instant);
}

void Button::OnPointerClick(const PointerEvent& event) {
    if (event.button == PointerButton::Primary && CanInteract()) onClick.Raise();
}

// --- Toggle ---

void Toggle::SetIsOn(bool is_on) {
    if (is_on == is_on_) return;
    const ToggleGroup* const group = GetObject().FindInParents<ToggleGroup>();
    if (group && group->IsActiveAndEnabled()) {
        std::vector<Toggle*> others = group->GetObject().FindAll<Toggle>();
        std::erase(others, this);
        // Refuses to switch off the last toggle that is on, unless the group allows none.
        if (!is_on && !group->allows_none && std::ranges::none_of(others, &Toggle::is_on_)) return;
        // Set before the others go off: each of them runs this method too, and would refuse if it
        // found no other toggle on.
        is_on_ = is_on;
        if (is_on)
            for (Toggle* const other : others) other->SetIsOn(false);
    }

    is_on_ = is_on;
    // The new slide reads shown_part_, so a switch in mid-slide turns round where the knob is.
    slide_.Kill();
    if (IsActiveAndEnabled())
        slide_ =
            animation::Change(
                this, [this] { return shown_part_; }, [this](float part) { ShowValue(part); }, is_on ? 1.f : 0.f, 0.15f)
                .InRealTime();
    else
        ShowValue(is_on);
    ValueChanged.Raise(is_on);
}

void Toggle::OnPointerClick(const PointerEvent& event) {
    if (event.button == PointerButton::Primary && CanInteract()) SetIsOn(!is_on_);
}

void Toggle::OnEnable() {
    Control::OnEnable();
    slide_.Kill();
    ShowValue(is_on_);
}
void Toggle::OnAnimated() {
    Control::OnAnimated();
    ShowValue(is_on_);
}

void Toggle::ShowValue(float part) {
    shown_part_ = part;
    if (mark) mark->state_color.a = part;
    if (knob) knob->SetAnchors({part, knob->MinimumAnchor().y}, {part, knob->MaximumAnchor().y});
}

// --- Slider ---

void Slider::SetRange(float minimum, float maximum) {
    minimum_ = minimum;
    maximum_ = std::max(minimum, maximum);
    SetValue(value_);
    // SetValue returns early if the value still fits, but its place may have moved: 5 lies at 0.5
    // in 0 to 10 and at 0.25 in 0 to 20.
    ShowValue();
}

void Slider::SetValue(float value) {
    value = std::clamp(whole_numbers_ ? std::round(value) : value, minimum_, maximum_);
    if (value == value_) return;
    value_ = value;
    ShowValue();
    ValueChanged.Raise(value);
}

void Slider::ShowValue() {
    // An empty range shows as 0 instead of dividing by zero.
    const float part = maximum_ > minimum_ ? std::clamp((value_ - minimum_) / (maximum_ - minimum_), 0.f, 1.f) : 0;
    if (fill) fill->SetAnchors({0, fill->MinimumAnchor().y}, {part, fill->MaximumAnchor().y});
    if (handle) handle->SetAnchors({part, handle->MinimumAnchor().y}, {part, handle->MaximumAnchor().y});
}

// Measures along the parent of the handle, or of the fill if there is no handle, because their
// anchors are parts of that parent. A finger beyond the ends gives less than 0 or more than 1,
// which SetValue limits later.
float Slider::PartAt(const PointerEvent& event) const {
    const RectTransform* const moved = handle ? handle.Get() : fill.Get();
    const scene::SceneObject* const bar = moved ? moved->GetObject().Parent() : nullptr;
    const RectTransform* const rect = bar ? bar->Get<RectTransform>() : nullptr;
    return rect && rect->Size().x > 0 ? (rect->FromWorld(event.world_position).x - rect->Rect().x) / rect->Size().x : 0;
}

void Slider::OnPointerDown(const PointerEvent& event) {
    Control::OnPointerDown(event);
    if (!CanInteract()) return;
    const bool is_on_handle = handle && handle->Rect().Contains(handle->FromWorld(event.world_position));
    // Keeps the handle from jumping to the finger. Held at 0.53 with its anchor at 0.5, the grip
    // is 0.03, and OnDrag takes it off again. A press beside the handle has no grip and moves the
    // value there.
    grip_ = is_on_handle ? PartAt(event) - handle->MinimumAnchor().x : 0;
    OnDrag(event);
}
void Slider::OnDrag(const PointerEvent& event) {
    if (CanInteract()) SetValue(std::lerp(minimum_, maximum_, PartAt(event) - grip_));
}

void Slider::OnEnable() {
    Control::OnEnable();
    ShowValue();
}
void Slider::OnAnimated() {
    Control::OnAnimated();
    ShowValue();
}

} // namespace engine::ui
