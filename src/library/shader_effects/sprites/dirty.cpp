/*
 * Gives the renderer a private copy of its sprite and writes the dirt settings into the copy's
 * spare UV sets. Enabling makes and fills the copy, animation refills it, and disabling puts the
 * original back.
 */
#include "library/shader_effects/sprites/dirty.h"

namespace shader_effects {

void SpriteDirty::ResolveEffectSprite() {
    auto& renderer = GetObject().GetOrAdd<SpriteRenderer>();
    if (!original_sprite) original_sprite = renderer.sprite;
    if (!copy_ && original_sprite) renderer.sprite = copy_ = original_sprite->Copy();
}

void SpriteDirty::UpdateSprite() {
    if (!copy_) return;
    Mesh& shape = copy_->shape;
    shape.uv[1].clear();
    for (const Vector3& corner : shape.positions) shape.uv[1].push_back((corner.XY() + position_offset) * scale);
    shape.uv[2].assign(shape.positions.size(), {brightness, step_smooth});
}

void SpriteDirty::OnEnable() {
    ResolveEffectSprite();
    UpdateSprite();
}

void SpriteDirty::OnDisable() {
    auto* const renderer = GetObject().Get<SpriteRenderer>();
    // The exchange empties `copy_`, so the next enabling makes a new copy.
    if (std::exchange(copy_, nullptr) && renderer) renderer->sprite = original_sprite;
}

} // namespace shader_effects
