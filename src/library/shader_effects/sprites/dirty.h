#pragma once

#include "library/shader_effects/shared/vocabulary.h"

namespace shader_effects {

// Stains on the sprite of the renderer beside it, whose material brings the shader and the picture of the dirt.
class SpriteDirty final : public Component {
public:
    // Maps a place on the sprite to one on the picture of the dirt: first by the offset, then by the scale.
    Vector2 position_offset, scale{1, 1};
    float brightness = 1, step_smooth = 0.5f;
    // When unset, the sprite of the renderer.
    SpritePointer original_sprite;

    void ResolveEffectSprite();
    void UpdateSprite();

    void OnEnable() override;
    void OnDisable() override;
    void OnAnimated() override { UpdateSprite(); }

    static void Describe(auto& type) {
        type.Field("position_offset", &SpriteDirty::position_offset);
        type.Field("scale", &SpriteDirty::scale);
        type.Field("brightness", &SpriteDirty::brightness);
        type.Field("step_smooth", &SpriteDirty::step_smooth);
        type.Field("original_sprite", &SpriteDirty::original_sprite);
    }

private:
    SpritePointer copy_;
};

} // namespace shader_effects
