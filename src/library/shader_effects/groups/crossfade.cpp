/*
 * Fades one group of sprites and particle systems out while another fades in. The component builds
 * an animator from its object lists, and the animator remembers how each sprite looked before it
 * was touched. Each progress value is turned into one colour per group, which is multiplied into
 * the remembered colours; materials follow if the effect asks for them. `Initialize` has to run
 * before progress has a visible effect, and again after the lists or the effect change, because
 * the animator holds copies.
 */
#include "library/shader_effects/groups/crossfade.h"

#include "library/shader_effects/shared/helpers.h"

namespace shader_effects {

using engine::ArgumentError;
using engine::graphics::ParticleSystem;

namespace {

// Live particles hold their alpha as a byte, so it is clamped first: a curve may leave 0 to 1, and
// 0.5 becomes 127. Particles still to be emitted take theirs from the start colour.
void SetAlpha(ParticleSystem& system, float alpha, AffectParticles affected) {
    if (affected != AffectParticles::OnlyNew)
        for (engine::graphics::Particle& particle : system.Particles())
            particle.start_color.a = std::uint8_t(Clamped(alpha, 0, 1) * 255);
    if (affected == AffectParticles::OnlyOld) return;
    engine::graphics::StartColor& start = system.start_color;
    start.color.a = start.second_color.a = alpha;
    // A single key replaces the alpha keys, so a gradient's own changes of alpha are lost.
    start.gradient.alphas = start.second_gradient.alphas = {{0, alpha}};
}

} // namespace

// --- CrossfadeAnimator ---

CrossfadeAnimator::CrossfadeAnimator(const Objects& first, const Objects& second, const CrossfadeEffect* effect,
                                     Color multiply_color, const CrossfadeAnimator* earlier)
    : multiply_color_(multiply_color) {
    if (!effect) throw ArgumentError("CrossfadeAnimator has not effect settings to apply the effect");
    if (first.empty() && second.empty()) throw ArgumentError("CrossfadeAnimator has not objects to apply the effect");
    effect_ = *effect;
    // The earlier animator has already recoloured these sprites. Reading them afresh would take a
    // half-faded colour for their own.
    if (earlier) known_ = earlier->known_;
    std::erase_if(known_, [](const OwnLook& look) { return !look.renderer; });
    first_ = CollectRenderers(first);
    second_ = CollectRenderers(second);
}

CrossfadeAnimator::RendererGroup CrossfadeAnimator::CollectRenderers(const Objects& objects) {
    RendererGroup group;
    for (const Ref<SceneObject>& object : objects) {
        if (!object) continue;
        for (const Ref<SpriteRenderer> sprite : FindSwitchedOn<SpriteRenderer>(*object)) {
            auto look = std::ranges::find(known_, sprite, &OwnLook::renderer);
            // The look is recorded at the first meeting only, so a sprite found again, even in the
            // other group, shares it. The group gets a copy, since a later insertion may move the
            // elements of `known_`.
            if (look == known_.end()) look = known_.insert(look, {sprite, sprite->color, sprite->SharedMaterial()});
            group.sprites.push_back(*look);
        }
        for (ParticleSystem* const system : FindSwitchedOn<ParticleSystem>(*object)) group.particles.push_back(system);
    }
    return group;
}

// Gives the factors for the first and the second group. With `Simple`, a progress of 0.25 gives
// alphas of 0.75 and 0.25.
std::pair<Color, Color> CrossfadeAnimator::ColorsAt(float progress) const {
    const auto white = [](float alpha) { return Color().WithAlpha(alpha); };
    switch (effect_.settings) {
        case AnimationSettings::Simple:
            return {white(1 - progress), white(progress)};
        case AnimationSettings::AlphaCurve:
            return {white(1 - effect_.animation.At(progress)), white(effect_.animation.At(progress))};
        case AnimationSettings::ColorGradient:
            return {white(1 - progress), effect_.color_gradient.At(progress)};
        case AnimationSettings::ColorGradient2:
            return {effect_.color_gradient2.At(progress), effect_.color_gradient.At(progress)};
    }
    throw ArgumentError("the settings of a crossfade are out of range");
}

void CrossfadeAnimator::UpdateProgress(float progress) {
    progress = Clamped(progress, 0, 1);
    const auto [first_color, second_color] = ColorsAt(progress);
    UpdateColor(first_, first_color);
    UpdateColor(second_, second_color);
    if (!effect_.use_effect_material) return;
    // Exactly 0 and 1 count as outside the crossfade, so the effect material is taken off again at
    // both ends.
    const bool is_on_the_way = progress > 0 && progress < 1;
    UpdateMaterial(first_, is_on_the_way && effect_.use_for_all ? effect_.effect_material : effect_.default_material);
    UpdateMaterial(second_, is_on_the_way ? effect_.effect_material : effect_.default_material);
}

void CrossfadeAnimator::UpdateColor(const RendererGroup& group, Color color) const {
    const bool keeps_own_colors = multiply_color_ == Color{0, 0, 0, 0};
    // The factor is applied to the remembered colour, not to the current one; otherwise repeated
    // updates would darken the sprite further each time. Particle systems take only the alpha.
    for (const OwnLook& own : group.sprites)
        if (own.renderer) own.renderer->color = color * (keeps_own_colors ? own.color : multiply_color_);
    for (const auto& system : group.particles)
        if (system) SetAlpha(*system, color.a, effect_.affect_particles);
}

void CrossfadeAnimator::UpdateMaterial(const RendererGroup& group, const MaterialPointer& material) {
    for (const OwnLook& own : group.sprites)
        if (own.renderer) own.renderer->SetSharedMaterial(material ? material : own.material);
}

// --- SpriteRendererGroupCrossfade ---

void SpriteRendererGroupCrossfade::SetProgress(float progress) {
    progress_ = progress;
    if (animator_) animator_->UpdateProgress(progress);
}

void SpriteRendererGroupCrossfade::Initialize() {
    if (cross_in_objects.empty() && cross_out_objects.empty()) return animator_.reset();
    // The new animator is complete before the old one is released, so it can still copy the known
    // looks from it.
    animator_ = std::make_unique<CrossfadeAnimator>(
        swap ? cross_out_objects : cross_in_objects, swap ? cross_in_objects : cross_out_objects,
        effect_template ? &effect_template->effect : &effect, multiply_color, animator_.get());
    SetProgress(progress_);
}

// Animation can write `progress_` directly, past `SetProgress`, so the stored value is applied
// here.
void SpriteRendererGroupCrossfade::UpdateProgress() {
    if (IsEnabled()) SetProgress(progress_);
}

} // namespace shader_effects
