// What gives under the finger and springs back.
#pragma once

#include "engine/animation/tween.h"
#include "engine/ui/pointer.h"

namespace window_layer::controls {

class ButtonClickAnimationComponent : public engine::scene::Component {
public:
    engine::Ref<engine::scene::SceneObject> content;
    engine::Vector3 scale_native{1, 1, 1}, scale_to{1, 1, 1};
    // In seconds: half of it for the press, half for the way back, which waits another half before it begins.
    float duration = 0;
    engine::animation::Curve curve;

    void PlayPress();
    void PlayRelease();
    void OnClick();

    // What is put away under the finger never hears of the release.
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

// Follows the finger by itself.
class ButtonAnimationEventTriggerComponent final : public ButtonClickAnimationComponent,
                                                   public engine::ui::IPressReceiver,
                                                   public engine::ui::IHoverReceiver {
public:
    void OnPointerDown(const engine::ui::PointerEvent&) override { PlayPress(); }
    void OnPointerUp(const engine::ui::PointerEvent&) override { PlayRelease(); }
    void OnPointerExit(const engine::ui::PointerEvent&) override { PlayRelease(); }
};

} // namespace window_layer::controls
