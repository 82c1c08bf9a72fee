// A sprite that sways in the wind.
#pragma once

#include "library/shader_effects/shared/materials.h"
#include "library/shader_effects/sprites/sprite_override.h"

namespace shader_effects {

// Lends a sprite renderer the shared material for a shader and its sprite's texture.
class SpriteRendererMaterialResolver {
public:
    // The constructor and `SetShader` throw `NullError` when their argument is null.
    explicit SpriteRendererMaterialResolver(Ref<SpriteRenderer> renderer);
    void SetShader(std::shared_ptr<Shader> shader);

    MaterialInfo& Info() { return shared_.info; }
    MaterialPointer GetMaterial();
    void UpdateMaterial();
    // The renderer gets back what it had before.
    void OnDisable();

private:
    Ref<SpriteRenderer> renderer_;
    std::shared_ptr<Shader> shader_;
    std::optional<MaterialPointer> original_;
    SharedMaterial shared_;
};

class SpriteWindSway final : public SpriteRectShaderWrapper {
public:
    // The height that stands still, from 0 to 1.
    float Pivod() const { return pivod_; }
    void SetPivod(float height) { Change(pivod_, height); }
    // The speed of the sway, in radians per twenty seconds.
    float Speed() const { return speed_; }
    void SetSpeed(float speed) { Change(speed_, speed); }
    // How far, in units of the world, it moves a whole sprite away from the pivot.
    float Force() const { return force_; }
    void SetForce(float force) { Change(force_, force); }
    // The direction of the wind, in degrees; 0 blows to the right.
    float Angle() const { return angle_; }
    void SetAngle(float degrees) { Change(angle_, degrees); }
    // Whether the sprite is blended additively. A change takes effect when the component is next enabled.
    bool Additive() const { return additive_; }
    void SetAdditive(bool is_additive) { Change(additive_, is_additive); }
    // Copies all settings except the mirroring.
    void CopyPropertyFrom(const SpriteWindSway& other);

    const std::shared_ptr<Shader>& GetShader() const;
    void UpdateMaterialProperty();

    // Convert between places in the sprite from 0 to 1, and places from -1 to 1 around its middle.
    static Vector2 RectNormToDecart(Vector2 place) { return place * 2 - Vector2{1, 1}; }
    static Vector2 DecartToRectNorm(Vector2 place) { return (place + Vector2{1, 1}) / 2; }
    static Vector2 Rotate(Vector2 place, float degrees) { return (engine::Rotation::Degrees(degrees) * place).XY(); }

    void OnEnable() override;
    void OnDisable() override;
    void OnAnimated() override { UpdateMaterialProperty(); }

    static void Describe(auto& type) {
        type.Field("pivod", &SpriteWindSway::pivod_);
        type.Field("speed", &SpriteWindSway::speed_);
        type.Field("force", &SpriteWindSway::force_);
        type.Field("angle", &SpriteWindSway::angle_);
        type.Field("additive", &SpriteWindSway::additive_);
        type.Field("mirror_x", &SpriteWindSway::mirror_x_);
        type.Field("mirror_y", &SpriteWindSway::mirror_y_);
    }

private:
    template <class T>
    void Change(T& setting, T value) {
        setting = value;
        UpdateMaterialProperty();
    }

    float pivod_ = 0, speed_ = 20, force_ = 0.2f, angle_ = 0;
    bool additive_ = false, mirror_x_ = false, mirror_y_ = false;
    std::optional<SpriteRendererMaterialResolver> resolver_;
};

} // namespace shader_effects
