// Blends two groups of sprites and particles into each other.
#pragma once

#include "engine/graphics/particles.h"
#include "library/shader_effects/shared/vocabulary.h"

namespace shader_effects {

NAMED_ENUM(AnimationSettings, int,
           Simple,         // by their alpha
           AlphaCurve,     // the same along a curve
           ColorGradient,  // the second group goes through a gradient
           ColorGradient2) // both do
NAMED_ENUM(AffectParticles, int, All, OnlyNew, OnlyOld)

struct CrossfadeEffect {
    AnimationSettings settings = AnimationSettings::Simple;
    engine::animation::Curve animation{{{0, 0}, {1, 1}}};
    // The gradient of the second group, and that of the first.
    engine::animation::Gradient color_gradient, color_gradient2;
    // Whether the second group is drawn with `effect_material` during the crossfade, and whether the first one is too.
    bool use_effect_material = false, use_for_all = false;
    // `default_material` is for the time outside a crossfade. Without it, each sprite keeps its own material then.
    MaterialPointer effect_material, default_material;
    AffectParticles affect_particles = AffectParticles::All;

    static void Describe(auto& type) {
        type.Field("settings", &CrossfadeEffect::settings);
        type.Field("animation", &CrossfadeEffect::animation);
        type.Field("color_gradient", &CrossfadeEffect::color_gradient);
        type.Field("color_gradient2", &CrossfadeEffect::color_gradient2);
        type.Field("use_effect_material", &CrossfadeEffect::use_effect_material);
        type.Field("use_for_all", &CrossfadeEffect::use_for_all);
        type.Field("effect_material", &CrossfadeEffect::effect_material);
        type.Field("default_material", &CrossfadeEffect::default_material);
        type.Field("affect_particles", &CrossfadeEffect::affect_particles);
    }
};

struct CrossfadeEffectTemplate final : engine::Asset {
    CrossfadeEffect effect;

    const engine::Type* DescribedType() const override { return &engine::TypeOf<CrossfadeEffectTemplate>(); }
    static void Describe(auto& type) { type.Field("effect", &CrossfadeEffectTemplate::effect); }
};

class CrossfadeAnimator {
public:
    using Objects = std::vector<Ref<SceneObject>>;
    // Throws `ArgumentError` without an effect or without any object. Sprites that the `earlier` one knew keep the
    // colour and material that it found them with.
    CrossfadeAnimator(const Objects& first, const Objects& second, const CrossfadeEffect* effect, Color multiply_color,
                      const CrossfadeAnimator* earlier = nullptr);

    void UpdateProgress(float progress);

private:
    struct OwnLook {
        Ref<SpriteRenderer> renderer;
        Color color;
        MaterialPointer material;
    };
    struct RendererGroup {
        std::vector<OwnLook> sprites;
        std::vector<Ref<engine::graphics::ParticleSystem>> particles;
    };

    RendererGroup CollectRenderers(const Objects& objects);
    std::pair<Color, Color> ColorsAt(float progress) const;
    void UpdateColor(const RendererGroup& group, Color color) const;
    static void UpdateMaterial(const RendererGroup& group, const MaterialPointer& material);

    CrossfadeEffect effect_;
    Color multiply_color_;
    std::vector<OwnLook> known_;
    RendererGroup first_, second_;
};

// Sprites and particle systems take part that are active below its objects when the component is enabled.
class SpriteRendererGroupCrossfade final : public Component {
public:
    CrossfadeEffect effect;
    // When set, it takes the place of the component's own effect.
    std::shared_ptr<CrossfadeEffectTemplate> effect_template;
    // The objects that are visible at 0, and those that are visible at 1.
    CrossfadeAnimator::Objects cross_in_objects, cross_out_objects;
    bool swap = false;
    // With all four channels at 0, each sprite keeps its own colour.
    Color multiply_color;

    float Progress() const { return progress_; }
    void SetProgress(float progress);
    void Initialize();
    void UpdateProgress();

    void OnEnable() override { Initialize(); }
    void OnAnimated() override { UpdateProgress(); }

    static void Describe(auto& type) {
        type.Field("effect", &SpriteRendererGroupCrossfade::effect);
        type.Field("template", &SpriteRendererGroupCrossfade::effect_template);
        type.Field("cross_in_objects", &SpriteRendererGroupCrossfade::cross_in_objects);
        type.Field("cross_out_objects", &SpriteRendererGroupCrossfade::cross_out_objects);
        type.Field("multiply_color", &SpriteRendererGroupCrossfade::multiply_color);
        type.Field("swap", &SpriteRendererGroupCrossfade::swap);
        type.Field("progress", &SpriteRendererGroupCrossfade::progress_);
        type.Operation("SetProgress", &SpriteRendererGroupCrossfade::SetProgress);
    }

private:
    float progress_ = 0;
    std::unique_ptr<CrossfadeAnimator> animator_;
};

} // namespace shader_effects
