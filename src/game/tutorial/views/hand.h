// The hand, or the arrow, that points at a control, and may slide to another one.
#pragma once

#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "game/tutorial/views/configs.h"
#include "game/tutorial/views/view_element.h"

namespace tutorial::views {

struct HandViewModel {
    Ref<SceneObject> parent;
    Ref<RectTransform> point_element, to_element;
    TutorialHandConfig hand_config;
    // None when the hand does not move.
    std::optional<TutorialHandMoveConfig> move_config;
};

class HandView final : public TutorialGraphSpecificViewElement<HandViewModel> {
public:
    // These two work without a model.
    void Tap() { animator_->Play("Tap"); }
    void TapOnBubble() { animator_->Play("TapOnBubble"); }

    void Clear() override;
    void LateUpdate(float) override;
    static void Describe(auto& type) { type.Field("animator", &HandView::animator_); }

private:
    void OnInitialize() override;
    engine::Routine Point();
    engine::Routine Move();
    void UpdateView();
    Vector3 PointOf(const RectTransform& element) const;
    void BlendTo(const std::string& state);

    Ref<engine::animation::Animator> animator_;

    Vector3 point_element_position_;
    engine::animation::Tween move_tween_;
    // The hand's movement. It ends with the step: a hand in the pool does nothing.
    engine::Routine pointing_;
};

} // namespace tutorial::views
