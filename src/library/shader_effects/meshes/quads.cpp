/*
 * Builds four-vertex meshes and gives them to the mesh renderer on the same object. The setters
 * store a value and push only the part it touches, the mesh or the sorting. The material is
 * separate: after a sprite from another atlas, SetMaterialDirty must follow, because the atlas is
 * read there.
 */
#include "library/shader_effects/meshes/quads.h"

#include "library/shader_effects/shared/helpers.h"
#include "library/shader_effects/shared/shaders.h"

namespace shader_effects {

std::shared_ptr<Mesh> MeshGenerator::GetQuad(Vector2 half_size, const std::vector<Color>& colors,
                                             const std::vector<Vector2>& uv, const std::vector<Vector2>& uv2,
                                             Vector3 normal) {
    if (half_size == Vector2{}) half_size = {1, 1};
    auto quad = std::make_shared<Mesh>();
    quad->AddQuad({-half_size.x, -half_size.y, 2 * half_size.x, 2 * half_size.y}, {});
    for (std::size_t i = 0; i < 4; ++i)
        quad->colors.push_back(i < colors.size() ? ToBytes(colors[i]) : Color32{0, 0, 0, 0});
    // The first set is overwritten even when the count is wrong, so nothing from AddQuad stays in
    // it; the second set is left alone.
    quad->uv[0] = uv.size() == 4 ? uv : std::vector<Vector2>();
    if (uv2.size() == 4) quad->uv[1] = uv2;
    if (normal.Length() >= 1e-5f) quad->normals.assign(4, normal);
    return quad;
}

// --- SpriteQuad ---

void SpriteQuad::SetSprite(SpritePointer sprite) {
    sprite_ = std::move(sprite);
    SetMeshDirty();
}

void SpriteQuad::SetSortingLayer(int layer) {
    sorting_layer_ = layer;
    SetRenderDirty();
}

void SpriteQuad::SetSortingOrder(int order) {
    sorting_order_ = order;
    SetRenderDirty();
}

void SpriteQuad::SetRenderDirty() {
    GetMeshRenderer().sorting_layer = sorting_layer_;
    GetMeshRenderer().sorting_order = sorting_order_;
}

void SpriteQuad::SetAllDirty() {
    SetMeshDirty();
    SetMaterialDirty();
    SetRenderDirty();
}

std::vector<Vector2> SpriteQuad::AtlasCorners() const { return Corners(sprite_ ? sprite_->OuterUv() : Rectangle{}); }

// --- Sprite2UVQuad ---

void Sprite2UVQuad::SetMeshDirty() {
    GetMeshRenderer().mesh =
        MeshGenerator::GetQuad(HalfSize(), std::vector<Color>(4), AtlasCorners(), Corners({0, 0, 1, 1}));
}

void Sprite2UVQuad::SetMaterialDirty() {
    if (!material) return;
    // Work on a copy, so that the atlas is not written into the material that other objects may
    // use.
    const MaterialPointer copy = material->Copy();
    copy->values.Set("_MainTex", Atlas());
    GetMeshRenderer().SetSharedMaterial(copy);
}

// --- SpriteVolumeLight ---

void SpriteVolumeLight::SetMeshDirty() {
    // An offset of 0.5 with a scale of 2 reads the noise from 0.5 to 2.5.
    std::vector<Vector2> noise =
        Corners({animation_offset.x, animation_offset.y, animation_scale.x, animation_scale.y});
    // Vertices 0 and 3 are the bottom ones. Moving only these slants the noise and leaves its top
    // edge in place.
    noise[0].x += skew, noise[3].x += skew;
    // The normal is no direction here: it carries three numbers to the shader. GetQuad leaves it
    // out when all three are about zero.
    GetMeshRenderer().mesh = MeshGenerator::GetQuad(HalfSize(), {down_color, up_color, up_color, down_color}, noise,
                                                    AtlasCorners(), {speed, intensity, shear});
}

void SpriteVolumeLight::SetMaterialDirty() {
    shared_.info.shader = FindShader(*this, ShaderNames::SpriteVolumeLight);
    shared_.info.SetMainTexture(Atlas());
    shared_.info.SetTexture("_AnimationTex", PlacedPicture(animation_noise));
    shared_.info.SetFloat("_AddBlendFactor", add_blend_factor);
    GetMeshRenderer().SetSharedMaterial(shared_.Update());
}

} // namespace shader_effects
