/*
 * Shrinks or grows the content on a press and brings it back on a release; `OnClick` plays both,
 * one after the other. `is_pressed_` tells `OnDisable` whether a press is still waiting for its
 * release.
 */
#include "game/window_layer/controls/button_animation.h"

namespace window_layer::controls {

void ButtonClickAnimationComponent::PlayPress() {
    if (!content) return;
    is_pressed_ = true;
    press_ = ScaleTo(scale_to);
}

void ButtonClickAnimationComponent::PlayRelease() {
    is_pressed_ = false;
    if (content) ScaleTo(scale_native).After(duration / 2);
}

void ButtonClickAnimationComponent::OnClick() {
    if (!content) return;
    PlayPress();
    // The component may be gone when the press ends, so the callback holds a `Ref` and tests it.
    press_.OnEnd([self = engine::Ref(this)] {
        if (self) self->PlayRelease();
    });
}

void ButtonClickAnimationComponent::OnDisable() {
    if (!std::exchange(is_pressed_, false)) return;
    // Stopped first, or the press would go on changing the scale that is set next.
    press_.Kill();
    if (content) content->SetLocalScale(scale_native);
}

engine::animation::Tween ButtonClickAnimationComponent::ScaleTo(engine::Vector3 scale) {
    return engine::animation::ScaleTo(*content, scale, duration / 2).With(curve);
}

} // namespace window_layer::controls
