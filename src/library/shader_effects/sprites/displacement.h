#pragma once

#include "library/shader_effects/sprites/sprite_override.h"

namespace shader_effects {

// Where the normal map begins: at each sprite, so that neighbours ripple alike; at the world's origin, so that they
// ripple as one surface; or at a random place.
NAMED_ENUM(NormalPosition, int, Local, World, Random)

// A sprite that ripples like water. The renderer's material brings the shader and its normal map.
class SpriteDisplacement final : public SpriteRectShaderWrapper {
public:
    // The part of the sprite that ripples; without a mask, all of it.
    SpritePointer sprite_mask;
    bool invert_mask = false;
    NormalPosition normal_position = NormalPosition::Local;
    int displacement_speed_x = 0, displacement_speed_y = 0; // -128 to 127
    int displacement_power_x = 0, displacement_power_y = 0; // 0 to 255
    // The light on the crests: its width, its softness and its strength, each from 0 to 1.
    float highlight = 0, highlight_smooth = 0, highlight_blend = 0;
    Color highlight_color;

    static void Describe(auto& type) {
        type.Field("sprite_mask", &SpriteDisplacement::sprite_mask);
        type.Field("invert_mask", &SpriteDisplacement::invert_mask);
        type.Field("normal_position", &SpriteDisplacement::normal_position);
        type.Field("displacement_speed_x", &SpriteDisplacement::displacement_speed_x);
        type.Field("displacement_speed_y", &SpriteDisplacement::displacement_speed_y);
        type.Field("displacement_power_x", &SpriteDisplacement::displacement_power_x);
        type.Field("displacement_power_y", &SpriteDisplacement::displacement_power_y);
        type.Field("highlight", &SpriteDisplacement::highlight);
        type.Field("highlight_smooth", &SpriteDisplacement::highlight_smooth);
        type.Field("highlight_blend", &SpriteDisplacement::highlight_blend);
        type.Field("highlight_color", &SpriteDisplacement::highlight_color);
    }

private:
    void PopulateSpriteMesh(Sprite& copy) override;
    Vector2 NormalOffset() const;
};

} // namespace shader_effects
