#include "library/shader_effects/animators/animators.h"

#include "engine/animation/animator.h"
#include "library/shader_effects/shared/helpers.h"

namespace shader_effects {

void NoiseFireAnimator::UpdatePropertyBlock() {
    Renderer* const renderer = GetObject().Get<Renderer>();
    if (!renderer || !IsActiveAndEnabled()) return;
    renderer->values.Set("_Traction", traction);
    renderer->values.Set("_Turbulence", turbulence);
    renderer->values.Set("_Range", range);
    renderer->values.Set("_Range2", range2);
    renderer->values.Set("_Power", power);
}

void MaterialOffsetAnimator::UpdateMaterialSettings() {
    Renderer* const renderer = GetObject().Get<Renderer>();
    if (!renderer) return;
    // Beyond this offset a float is too coarse, and the texture would scroll in jumps.
    constexpr float farthest = 10000;
    const engine::graphics::ValueName name(texture_name);
    engine::graphics::Values& values = renderer->OwnMaterial().values;
    auto placed = values.Get<PlacedTexture>(name);
    placed.offset = Vector2{std::fmod(placed.offset.x, farthest), std::fmod(placed.offset.y, farthest)} +
                    Vector2{speed_x, speed_y} * GetWorld().LastStep().scaled;
    values.Set(name, placed);
}

void RandomAnimationList::Entered(engine::animation::Animator& animator) {
    if (loops_left_ > 1) {
        --loops_left_;
    } else if (!animations.empty()) {
        const std::size_t chosen = Utilites::Random(animations);
        animator.SetNumber(ParameterName, float(chosen));
        loops_left_ = Utilites::RandomBelow(animations[chosen].min_loops, animations[chosen].max_loops);
    }
}

} // namespace shader_effects
