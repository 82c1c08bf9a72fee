// Sprites on a quad of their own, whose vertices hold more data for the shader than those of a usual sprite.
#pragma once

#include "library/shader_effects/shared/materials.h"

namespace shader_effects {

namespace MeshGenerator {
// The vertices go bottom left, top left, top right, bottom right. Half a size of zero becomes 1 x 1, a quad of 2 x 2.
// Missing colours are transparent. Texture coordinates are used only when there are four, the normal only when it is
// not zero.
std::shared_ptr<Mesh> GetQuad(Vector2 half_size, const std::vector<Color>& colors, const std::vector<Vector2>& uv,
                              const std::vector<Vector2>& uv2, Vector3 normal = {});
} // namespace MeshGenerator

// A quad that the mesh renderer on the same object shows. After a change of its fields, say what is dirty.
class SpriteQuad : public Component {
public:
    const SpritePointer& Sprite() const { return sprite_; }
    // Rebuilds the mesh, but not the material.
    void SetSprite(SpritePointer sprite);
    int SortingLayer() const { return sorting_layer_; }
    void SetSortingLayer(int layer);
    int SortingOrder() const { return sorting_order_; }
    void SetSortingOrder(int order);
    MeshRenderer& GetMeshRenderer() const { return GetObject().GetOrAdd<MeshRenderer>(); }

    virtual void SetMeshDirty() = 0;
    virtual void SetMaterialDirty() = 0;
    void SetRenderDirty();
    void SetAllDirty();

    void Start() override { SetAllDirty(); }

    static void Describe(auto& type) {
        type.Field("sprite", &SpriteQuad::sprite_);
        type.Field("sorting_layer", &SpriteQuad::sorting_layer_);
        type.Field("sorting_order", &SpriteQuad::sorting_order_);
    }

protected:
    Vector2 HalfSize() const { return sprite_ ? sprite_->Size() / 2 : Vector2{1, 1}; }
    std::vector<Vector2> AtlasCorners() const;
    PlacedTexture Atlas() const { return {sprite_ ? sprite_->Picture() : Texture::White()}; }

private:
    SpritePointer sprite_;
    int sorting_layer_ = 0, sorting_order_ = 0;
};

// A sprite whose second texture coordinates go from 0 to 1 across the quad.
class Sprite2UVQuad final : public SpriteQuad {
public:
    // The quad is drawn with a copy of this material.
    MaterialPointer material;

    void SetMeshDirty() override;
    void SetMaterialDirty() override;

    static void Describe(auto& type) {
        type.template Base<SpriteQuad>();
        type.Field("material", &Sprite2UVQuad::material);
    }
};

// Beams of light in the shape of its sprite, through which a noise drifts.
class SpriteVolumeLight final : public SpriteQuad {
public:
    SpritePointer animation_noise;
    Vector2 animation_offset, animation_scale{1, 1};
    float speed = 0; // in widths of the noise texture per twenty seconds
    Color up_color{0, 0, 0, 0}, down_color{0, 0, 0, 0};
    float intensity = 0;
    // How far the noise is shifted at the bottom, and how much the beams fan out.
    float skew = 0, shear = 1;
    // How the light is blended: 0 covers the background, 1 adds to it.
    float add_blend_factor = 0;

    void SetMeshDirty() override;
    void SetMaterialDirty() override;

    static void Describe(auto& type) {
        type.template Base<SpriteQuad>();
        type.Field("animation_noise", &SpriteVolumeLight::animation_noise);
        type.Field("animation_offset", &SpriteVolumeLight::animation_offset);
        type.Field("animation_scale", &SpriteVolumeLight::animation_scale);
        type.Field("speed", &SpriteVolumeLight::speed);
        type.Field("up_color", &SpriteVolumeLight::up_color);
        type.Field("down_color", &SpriteVolumeLight::down_color);
        type.Field("intensity", &SpriteVolumeLight::intensity);
        type.Field("skew", &SpriteVolumeLight::skew);
        type.Field("shear", &SpriteVolumeLight::shear);
        type.Field("add_blend_factor", &SpriteVolumeLight::add_blend_factor);
    }

private:
    SharedMaterial shared_;
};

} // namespace shader_effects
