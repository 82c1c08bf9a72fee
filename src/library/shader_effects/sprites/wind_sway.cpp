/*
 * Turns the wind's settings into shader values on the renderer, while a resolver lends the
 * renderer a shared material and later puts the former one back. Enabling fills the sprite's copy,
 * then gives the resolver its renderer, its shader and the order to swap, because `GetMaterial`
 * throws without a shader. Later changes of settings rewrite only the values.
 */
#include "library/shader_effects/sprites/wind_sway.h"

#include "library/shader_effects/shared/shaders.h"

namespace shader_effects {

// --- SpriteRendererMaterialResolver ---

SpriteRendererMaterialResolver::SpriteRendererMaterialResolver(Ref<SpriteRenderer> renderer) : renderer_(renderer) {
    if (!renderer) throw engine::NullError("Sprite Renderer");
}

void SpriteRendererMaterialResolver::SetShader(std::shared_ptr<Shader> shader) {
    if (!shader) throw engine::NullError("Shader");
    shader_ = std::move(shader);
}

MaterialPointer SpriteRendererMaterialResolver::GetMaterial() {
    if (!shader_) throw engine::NullError("Shader");
    shared_.info.shader = shader_;
    shared_.info.SetMainTexture({renderer_ && renderer_->sprite ? renderer_->sprite->Picture() : Texture::White()});
    return shared_.Update();
}

void SpriteRendererMaterialResolver::UpdateMaterial() {
    if (!renderer_) return;
    // Only the first call remembers the material, since a later one would find the lent one. The
    // optional is tested, not the pointer in it, so even a null material is put back.
    if (!original_) original_ = renderer_->SharedMaterial();
    renderer_->SetSharedMaterial(GetMaterial());
}

void SpriteRendererMaterialResolver::OnDisable() {
    if (const auto original = std::exchange(original_, {}); original && renderer_)
        renderer_->SetSharedMaterial(*original);
    shared_.Release();
}

// --- SpriteWindSway ---

void SpriteWindSway::CopyPropertyFrom(const SpriteWindSway& other) {
    pivod_ = other.pivod_, speed_ = other.speed_, force_ = other.force_, angle_ = other.angle_;
    // The setter comes last, so the values are written once, with all fields copied.
    SetAdditive(other.additive_);
}

const std::shared_ptr<Shader>& SpriteWindSway::GetShader() const {
    return FindShader(*this, additive_ ? ShaderNames::SpriteWindSwayAdd : ShaderNames::SpriteWindSway);
}

void SpriteWindSway::UpdateMaterialProperty() {
    using engine::graphics::ValueName;
    static const ValueName speed("_Speed");
    static const std::array<ValueName, 2> force{"_ForceX", "_ForceY"}, pivot{"_PivotX", "_PivotY"},
        direction{"_DirectX", "_DirectY"}, mirror{"_MirrorX", "_MirrorY"};
    engine::graphics::Values& values = GetSpriteRenderer().values;
    const auto set = [&](const auto& names, Vector2 pair) {
        values.Set(names[0], pair.x), values.Set(names[1], pair.y);
    };
    // The pivot is turned around the sprite's middle, hence the change of coordinates. With
    // `pivod_` 0 and 180 degrees, (0.5, 0) becomes (0, -1), then (0, 1), and ends as (0.5, 1).
    values.Set(speed, speed_);
    set(force, Rotate({force_, 0}, angle_));
    set(pivot, DecartToRectNorm(Rotate(RectNormToDecart({0.5f, pivod_}), angle_)));
    set(direction, Rotate({0, 1}, angle_));
    set(mirror, {mirror_x_ ? -1.f : 1.f, mirror_y_ ? -1.f : 1.f});
}

void SpriteWindSway::OnEnable() {
    SpriteRectShaderWrapper::OnEnable();
    resolver_.emplace(GetSpriteRenderer());
    resolver_->SetShader(GetShader());
    resolver_->UpdateMaterial();
    UpdateMaterialProperty();
}

void SpriteWindSway::OnDisable() {
    SpriteRectShaderWrapper::OnDisable();
    if (resolver_) resolver_->OnDisable();
}

} // namespace shader_effects
