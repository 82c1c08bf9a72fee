/*
 * Packs the settings of the ripple into spare UV sets of the sprite's copy, after the base class
 * has written the tangents, and sets the mask and the sprite's texture as values on the renderer.
 */
#include "library/shader_effects/sprites/displacement.h"

#include "library/shader_effects/shared/helpers.h"

namespace shader_effects {

Vector2 SpriteDisplacement::NormalOffset() const {
    switch (normal_position) {
        case NormalPosition::Local:
            return {};
        case NormalPosition::World:
            return GetObject().Position().XY();
        case NormalPosition::Random:
            // Drawn once for all corners, but again at each filling of the mesh.
            return {Utilites::RandomBetween(-100, 100), Utilites::RandomBetween(-100, 100)};
    }
    throw engine::ArgumentError("normal_position is out of range");
}

void SpriteDisplacement::PopulateSpriteMesh(Sprite& copy) {
    using FloatPacker::ToFloat;
    SpriteRectShaderWrapper::PopulateSpriteMesh(copy);
    auto& sets = copy.shape.uv;
    const std::size_t corners = copy.shape.positions.size();
    // The mask's UVs are taken over vertex by vertex, so a mask with another number of vertices is
    // ignored.
    const bool has_mask = sprite_mask && sprite_mask->shape.uv[0].size() == corners;
    if (has_mask) sets[1] = sprite_mask->shape.uv[0];
    sets[2].assign(corners, NormalOffset());
    const auto part = [](int byte) { return float(byte) / 256; };
    // Adding 128 turns the speeds into 0 to 255, and the division keeps each part below 1: speed 0
    // gives 0.5.
    sets[3].assign(corners, {ToFloat(highlight, highlight_smooth, highlight_blend, invert_mask ? 1 : 0),
                             ToFloat(part(displacement_speed_x + 128), part(displacement_speed_y + 128),
                                     part(displacement_power_x), part(displacement_power_y))});
    sets[4].assign(corners, {ToFloat(highlight_color), 0});

    engine::graphics::Values& values = GetSpriteRenderer().values;
    values.Set("_NormalMask", PlacedTexture{has_mask ? sprite_mask->Picture() : Texture::White()});
    values.Set("_MainTex", PlacedTexture{copy.Picture()});
}

} // namespace shader_effects
