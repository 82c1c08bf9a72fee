/*
 * Lays a pointer over a control, animates it and, if the model says so, slides it to a second
 * control. Initializing puts it in place and starts the Point routine, which plays the animation
 * and leaves each slide to Move. LateUpdate works beside that routine and places the pointer again
 * when the control has moved. Clear drops the routine and kills the tween before the base class
 * cleans up, as both work on this view and its model.
 */
#include "game/tutorial/views/hand.h"

#include "game/game_foundation/logger/project_logger.h"

namespace tutorial::views {

void HandView::OnInitialize() {
    PlaceUnder(ViewModel().parent);
    UpdateView();
    pointing_ = Point();
    pointing_.Start();
}

void HandView::Clear() {
    pointing_ = {};
    move_tween_.Kill();
    TutorialGraphViewElement::Clear();
}

void HandView::LateUpdate(float) {
    const auto& element = ViewModel().point_element;
    // Compares the control's stored position and not the hand's own, which changes during a slide;
    // otherwise each frame would pull the sliding hand back.
    if (element && element->GetObject().Position() != point_element_position_) UpdateView();
}

engine::Routine HandView::Point() {
    co_await engine::Seconds(0.3f);
    const HandViewModel& model = ViewModel();
    const std::string state = engine::ToText(model.hand_config.animation_type);
    if (model.hand_config.animation_type == TutorialGraphHandAnimationType::Undefined)
        co_return game_foundation::logger::ProjectLogger::LogError("Need set hand animation type");

    while (animator_ && model.point_element && model.to_element) {
        // Brings the hand back from the end of the previous slide, so that Move starts from the
        // first element again.
        UpdateView();
        animator_->Play(state);
        if (!model.move_config) break;
        co_await Move();
        if (!model.move_config->looping) break;
    }
}

engine::Routine HandView::Move() {
    const TutorialHandMoveConfig& move = *ViewModel().move_config;
    // The hand keeps its own depth: only x and y come from the target.
    const Vector3 from = GetObject().Position(), to(PointOf(*ViewModel().to_element).XY(), from.z);
    move_tween_ = engine::animation::MoveTo(GetObject(), to, move.speed == 0 ? 0 : (to - from).Length() / move.speed)
                      .After(move.delay)
                      .With(move.easing)
                      .OnStart([this] { BlendTo("Tap_idle"); });
    if (!co_await move_tween_) co_return;
    BlendTo("Release");
    co_await engine::Seconds(animator_->ClipLength("Release"));
    BlendTo("Hide");
    co_await engine::Seconds(move.looping_delay);
}

void HandView::UpdateView() {
    const RectTransform& element = *ViewModel().point_element;
    const TutorialHandConfig& config = ViewModel().hand_config;
    using engine::Rotation;
    point_element_position_ = element.GetObject().Position();
    MoveOver(GetObject(), PointOf(element));
    GetObject().SetLocalRotation(Rotation::Around({0, 1, 0}, config.rotation.y) *
                                 Rotation::Around({1, 0, 0}, config.rotation.x) * Rotation::Degrees(config.rotation.z));
    GetObject().SetLocalScale(config.scale);
}

Vector3 HandView::PointOf(const RectTransform& element) const {
    return window_layer::placement::GetWorldCorner(element, ViewModel().hand_config.point_element_corner);
}

// The transition takes a fifth of the state's clip.
void HandView::BlendTo(const std::string& state) {
    if (animator_) animator_->BlendTo(state, 0.2f * animator_->ClipLength(state));
}

} // namespace tutorial::views
