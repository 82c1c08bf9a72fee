/*
 * Shows a copy of the sprite in the renderer while the override is enabled, and raises an event
 * for each new copy. The controllers switch the override on and off with themselves and answer the
 * event by writing their data into the copy.
 */
#include "library/shader_effects/sprites/sprite_override.h"

#include "library/shader_effects/shared/helpers.h"

namespace shader_effects {

void SpriteRendererOverride::ResolveEffectSprite() {
    DestroyEffectSprite();
    if (!sprite) sprite = GetSpriteRenderer().sprite;
    if (!IsEnabled() || !sprite) return;
    GetSpriteRenderer().sprite = effect_sprite_ = sprite->Copy();
    OnUpdateSpriteEffect.Raise();
}

void SpriteRendererOverride::DestroyEffectSprite() {
    auto* const renderer = GetObject().Get<SpriteRenderer>();
    if (std::exchange(effect_sprite_, nullptr) && renderer) renderer->sprite = sprite;
}

void SpriteRendererOverrideController::Awake() {
    override_ = GetObject().GetOrAdd<SpriteRendererOverride>();
    new_copies_ = override_->OnUpdateSpriteEffect.Subscribe([this] { OnUpdateSprite(); });
    if (!IsEnabled()) override_->SetEnabled(false);
}

void SpriteRendererOverrideController::OnEnable() {
    if (override_) override_->SetEnabled(true);
}

void SpriteRendererOverrideController::OnDisable() {
    if (override_) override_->SetEnabled(false);
}

void SpriteRectShaderWrapper::UpdateSprite() {
    if (Sprite* const copy = EffectSprite()) PopulateSpriteMesh(*copy);
}

void SpriteRectShaderWrapper::OnEnable() {
    SpriteRendererOverrideController::OnEnable();
    // A copy made before this effect subscribed raised its event unheard, so it is filled here.
    // Without a copy this does nothing.
    UpdateSprite();
}

void SpriteRectShaderWrapper::PopulateSpriteMesh(Sprite& copy) {
    // All vertices get the same value, so interpolation leaves it unchanged.
    copy.shape.tangents.assign(copy.shape.positions.size(), Utilites::GetSpriteBoundOnAtlas(copy));
}

} // namespace shader_effects
