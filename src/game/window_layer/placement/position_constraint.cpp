/*
 * Makes one element follow another through a watcher that sits on the source. Late in each frame
 * the watcher compares the source's position, local position and size with those it last saw, and
 * raises an event for each that changed. The constraint answers by placing its element anew, and
 * does the same when its own offset is edited. Until `is_activated` is set, such calls move
 * nothing.
 */
#include "game/window_layer/placement/position_constraint.h"

#include "engine/base/errors.h"

namespace window_layer::placement {

using engine::Vector2;
using engine::Vector3;

// What is too small to count is not remembered, so that a slow drift adds up.
static std::optional<Vector2> TakeChange(Vector3& seen, Vector3 now) {
    const Vector3 change = now - seen;
    // Three steps of 0.000004 are reported at the third, as one change of 0.000012. Depth counts
    // in this test but is not passed on, so a move in depth alone reports a zero change.
    if (change.Length() < 1e-5f) return std::nullopt;
    seen = now;
    return change.XY();
}

void UiPositionTarget::LateUpdate(float) {
    if (const auto change = TakeChange(old_position_, GetObject().Position())) PositionChanged.Raise(*change);
    if (const auto change = TakeChange(old_local_position_, GetObject().LocalPosition()))
        LocalPositionChanged.Raise(*change);
    if (const auto change = TakeChange(old_size_, Size())) SizeChanged.Raise(*change);
}

void UiPositionConstraint::SaveOffsetAndActivate() {
    // Must come first: the source may have been replaced since the last watcher was found, and the
    // offset is measured against the watcher.
    UpdateTarget();
    CalculateOffset();
    is_activated = lock_offset = true;
}

void UiPositionConstraint::CalculateOffset() { offset = GetObject().Position().XY() - GetTargetAnchorPosition(); }

void UiPositionConstraint::UpdatePosition() {
    if (!is_activated) return;
    engine::scene::SceneObject& element = GetObject();
    // Starts from the source's position each time instead of adding to the old place, so several
    // events in one frame don't add up.
    element.SetPosition(Target().Position());
    element.SetLocalPosition(element.LocalPosition() + (AnchorAround({}) + offset));
}

Vector2 UiPositionConstraint::AnchorAround(Vector2 position) {
    const auto& own = *GetObject().Get<engine::ui::RectTransform>();
    const Vector2 middle = (own.MinimumAnchor() + own.MaximumAnchor()) / 2;
    // With both anchors at (1, 0.5) and a source of 200 by 100, the point lies 100 to the right of
    // the position. Centred anchors add nothing.
    return position + Target().Size() * (middle - Vector2{0.5f, 0.5f});
}

UiPositionTarget& UiPositionConstraint::Target() {
    if (!target_) UpdateTarget();
    return *target_;
}

void UiPositionConstraint::UpdateTarget() {
    if (!source) throw engine::StateError("Can not activate UI Position Constraint: source is null!");
    // The old subscriptions go first, or a repeated call would leave the element following the
    // former source too.
    ClearTarget();
    target_ = source->GetObject().GetOrAdd<UiPositionTarget>();
    // The handlers hold `this`, so the subscriptions must not outlive the constraint; `OnDestroy`
    // drops them.
    for (auto* const event : {&target_->PositionChanged, &target_->LocalPositionChanged, &target_->SizeChanged})
        changes_ += event->Subscribe([this](Vector2) { UpdatePosition(); });
}

void UiPositionConstraint::ClearTarget() {
    changes_ = {};
    target_ = nullptr;
}

void UiPositionConstraint::LateUpdate(float) {
    if (TakeChange(old_offset_, offset)) UpdatePosition();
}

} // namespace window_layer::placement
