/*
 * Flies a target along curves, sets one alpha on a group of renderers and gives an image its own
 * changed material. Execute shows the first frame and starts Move as a detached task, which works
 * on a copy of the movement so that it can finish without the component. The counter movement_ is
 * what a running Move compares with its own number to learn that a later one has begun.
 * RendererGroup sends its alpha to the renderers that Init found, and Update repeats that only
 * after a change.
 */
#include "game/game_foundation/helpers/effects.h"

namespace game_foundation::helpers {

using engine::Vector3;

void CurveMovement::ShowScaleAndAlpha(float part) const {
    const float scale = scale_curve.At(part);
    if (target) target->SetLocalScale({scale, scale, scale});
    if (canvas_group) canvas_group->alpha = alpha_curve.At(part);
}

Vector3 CurveMovement::PositionAt(float part) const {
    float side = 1;
    // With the default delta of 0.02, an end x of 1.5 gives side -1, -1.5 gives 1, and 0.01 gives
    // 0, which drops the x offset altogether.
    if (mirror_x_offset)
        side = end_position.x > center_element_delta ? -1.f : end_position.x < -center_element_delta ? 1.f : 0.f;
    // The clamp holds the base point between start and end: a time curve value of 1.2 counts as 1.
    // The offsets are added afterwards and are not limited.
    return engine::Lerp(start_position, end_position, std::clamp(time_curve.At(part), 0.f, 1.f)) +
           Vector3(x_offset_curve.At(part) * side, y_offset_curve.At(part));
}

void ComplexAnimationByCurvesComponent::LockAnimator() {
    if (auto* const animator = GetObject().Get<engine::animation::Animator>()) animator->SetEnabled(false);
}

void ComplexAnimationByCurvesComponent::Execute() {
    if (!target) throw engine::StateError("Invalid move target for object: " + GetObject().name);
    LockAnimator();
    ShowScaleAndAlpha(0);
    target->SetPosition(start_position);
    Move(*this, this).Detach();
}

engine::Task<> ComplexAnimationByCurvesComponent::Move(CurveMovement movement,
                                                       engine::Ref<ComplexAnimationByCurvesComponent> owner) {
    const int number = ++owner->movement_;
    // False for a component that is gone, so its movement runs on; true only when a living one has
    // started another Move.
    const auto is_replaced = [&] { return owner && owner->movement_ != number; };
    co_await engine::Seconds(movement.delay);
    for (float time = 0; !is_replaced(); co_await engine::NextFrame()) {
        // The end position may move meanwhile. Once the component is gone, the last copy of its values serves.
        if (owner) movement = *owner;
        // Stands before the divisions, so a duration of 0 ends here at once and nothing is divided
        // by it.
        if (time >= movement.duration || !movement.target) break;
        time += movement.target->GetWorld().LastStep().scaled;
        movement.target->SetPosition(movement.PositionAt(time / movement.duration));
        movement.ShowScaleAndAlpha(time / movement.duration);
    }
    // A replaced movement leaves without touching scale, alpha or animator and without raising
    // Stopped, because the newer one is using them.
    if (is_replaced()) co_return;
    movement.ShowScaleAndAlpha(1);
    if (!owner) co_return;
    if (auto* const animator = owner->GetObject().Get<engine::animation::Animator>()) animator->SetEnabled(true);
    owner->Stopped.Raise();
}

void RendererGroup::Init() {
    renderers_.clear();
    for (engine::graphics::Renderer* const renderer : FindRenderers()) renderers_.emplace_back(renderer);
    Show();
}

void RendererGroup::Show() {
    shown_alpha_ = alpha_;
    for (const auto& renderer : renderers_)
        if (renderer) renderer->values.Set(std::string_view(shader_parameter_), alpha_);
}

std::shared_ptr<const engine::graphics::Material> InvertedUIMask::RenderingMaterial() {
    const auto original = Image::RenderingMaterial();
    // The copy serves until the base image returns another material. Holding original_ also keeps
    // that material alive, so its address cannot come back as a different one.
    if (inverted_ && original == original_) return inverted_;
    original_ = original;
    inverted_ = original ? original->Copy() : std::make_shared<engine::graphics::Material>();
    // Set on the copy, since the original is const and may be in use by other images.
    inverted_->values.Set("_StencilComp", 6.f);
    return inverted_;
}

} // namespace game_foundation::helpers
