// Effects that need more data in the vertices of a sprite write it into a copy, because others show the same sprite.
#pragma once

#include "library/shader_effects/shared/vocabulary.h"

namespace shader_effects {

// While it is enabled, the sprite renderer beside it shows a copy of its own.
class SpriteRendererOverride final : public Component {
public:
    // When unset, the sprite of the renderer.
    SpritePointer sprite;
    // Raised when there is a new copy, into which no effect has written yet.
    engine::Event<> OnUpdateSpriteEffect;

    SpriteRenderer& GetSpriteRenderer() const { return GetObject().GetOrAdd<SpriteRenderer>(); }
    bool HasSpriteEffect() const { return effect_sprite_ != nullptr; }
    Sprite* EffectSprite() const { return effect_sprite_.get(); }
    void ResolveEffectSprite();
    void DestroyEffectSprite();

    void OnEnable() override { ResolveEffectSprite(); }
    void OnDisable() override { DestroyEffectSprite(); }

    static void Describe(auto& type) { type.Field("sprite", &SpriteRendererOverride::sprite); }

private:
    SpritePointer effect_sprite_;
};

// The base of effects that write into the copy. Adds the override when it is missing, and enables it with the effect.
class SpriteRendererOverrideController : public Component {
public:
    bool HasSpriteEffect() const { return override_ && override_->HasSpriteEffect(); }

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

protected:
    virtual void OnUpdateSprite() = 0;
    SpriteRenderer& GetSpriteRenderer() const { return GetObject().GetOrAdd<SpriteRenderer>(); }
    Sprite* EffectSprite() const { return override_ ? override_->EffectSprite() : nullptr; }

private:
    Ref<SpriteRendererOverride> override_;
    engine::Subscription new_copies_;
};

// Tells the shader where in its atlas the sprite is. Every vertex holds that as its tangent.
class SpriteRectShaderWrapper : public SpriteRendererOverrideController {
public:
    void UpdateSprite();
    void OnEnable() override;

protected:
    virtual void PopulateSpriteMesh(Sprite& copy);

private:
    void OnUpdateSprite() override { UpdateSprite(); }
};

} // namespace shader_effects
