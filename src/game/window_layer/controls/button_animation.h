// Scales a button's content while it is pressed.
#pragma once

#include "engine/animation/tween.h"
#include "engine/ui/pointer.h"

namespace window_layer::controls {

class ButtonClickAnimationComponent : public engine::scene::Component {
public:
    engine::Ref<engine::scene::SceneObject> content;
    engine::Vector3 scale_native{1, 1, 1}, scale_to{1, 1, 1};
    // In seconds. Pressing takes half of it. Releasing waits for half of it, and then takes half of it.
    float duration = 0;
    engine::animation::Curve curve;

    void PlayPress();
    void PlayRelease();
    void OnClick();

    // A button that is hidden while it is pressed never gets the release, so it returns to its resting scale here.
    void OnDisable() override;

    static void Describe(auto& type) {
        type.Field("content", &ButtonClickAnimationComponent::content);
        type.Field("scale_native", &ButtonClickAnimationComponent::scale_native);
        type.Field("scale_to", &ButtonClickAnimationComponent::scale_to);
        type.Field("duration", &ButtonClickAnimationComponent::duration);
        type.Field("curve", &ButtonClickAnimationComponent::curve);
        type.Operation("PlayPress", &ButtonClickAnimationComponent::PlayPress);
        type.Operation("PlayRelease", &ButtonClickAnimationComponent::PlayRelease);
        type.Operation("OnClick", &ButtonClickAnimationComponent::OnClick);
    }

private:
    engine::animation::Tween ScaleTo(engine::Vector3 scale);

    engine::animation::Tween press_;
    bool is_pressed_ = false;
};

// Plays the animation by itself when a finger presses and releases the object.
class ButtonAnimationEventTriggerComponent final : public ButtonClickAnimationComponent,
                                                   public engine::ui::IPressReceiver,
                                                   public engine::ui::IHoverReceiver {
public:
    void OnPointerDown(const engine::ui::PointerEvent&) override { PlayPress(); }
    void OnPointerUp(const engine::ui::PointerEvent&) override { PlayRelease(); }
    void OnPointerExit(const engine::ui::PointerEvent&) override { PlayRelease(); }
};

} // namespace window_layer::controls
