// Small components that keep a shader or an animator going.
#pragma once

#include "engine/animation/curve.h"
#include "engine/animation/state_machine.h"
#include "library/shader_effects/shared/vocabulary.h"

namespace shader_effects {

// Hands its fields to the fire shader of the renderer beside it, so that a clip can animate them.
class NoiseFireAnimator final : public Component {
public:
    float traction = -14.23f, turbulence = 1.7f, range = 0.4f, range2 = 0.2f, power = 0.578f;

    void UpdatePropertyBlock();
    void OnEnable() override { UpdatePropertyBlock(); }
    void OnAnimated() override { UpdatePropertyBlock(); }

    static void Describe(auto& type) {
        type.Field("traction", &NoiseFireAnimator::traction);
        type.Field("turbulence", &NoiseFireAnimator::turbulence);
        type.Field("range", &NoiseFireAnimator::range);
        type.Field("range2", &NoiseFireAnimator::range2);
        type.Field("power", &NoiseFireAnimator::power);
    }
};

// Scrolls a texture of the renderer beside it, in a material of that renderer's own.
class MaterialOffsetAnimator final : public Component {
public:
    float speed_x = 0, speed_y = 0;
    std::string texture_name = "_MainTex";

    void UpdateMaterialSettings();
    void Update(float) override { UpdateMaterialSettings(); }

    static void Describe(auto& type) {
        type.Field("speed_x", &MaterialOffsetAnimator::speed_x);
        type.Field("speed_y", &MaterialOffsetAnimator::speed_y);
        type.Field("texture_name", &MaterialOffsetAnimator::texture_name);
    }
};

// How the clips of a state are chosen: one entry for each clip, in the order of the clips.
struct AnimationInfo {
    float probability = 0.1f;
    // How often the clip plays in a row: at least `min_loops`, and less than `max_loops`.
    int min_loops = 1, max_loops = 3;

    float Weight() const { return probability; }
    static void Describe(auto& type) {
        type.Field("probability", &AnimationInfo::probability);
        type.Field("min_loops", &AnimationInfo::min_loops);
        type.Field("max_loops", &AnimationInfo::max_loops);
    }
};

// Chooses among the clips of a state that has `clip_by: TreeRandomBlend`.
class RandomAnimationList final : public engine::animation::StateBehaviour {
public:
    static constexpr char ParameterName[] = "TreeRandomBlend";
    std::vector<AnimationInfo> animations;

    void Entered(engine::animation::Animator& animator) override;

    const engine::Type* DescribedType() const override { return &engine::TypeOf<RandomAnimationList>(); }
    static void Describe(auto& type) { type.Field("animations", &RandomAnimationList::animations); }

private:
    int loops_left_ = 0;
};

// A gradient that content can share. Two of these assets are never equal, even with the same colours.
struct SerializableGradientMaterialObject final : engine::Asset {
    engine::animation::Gradient gradient;

    bool operator==(const SerializableGradientMaterialObject& other) const { return this == &other; }
    const engine::Type* DescribedType() const override { return &engine::TypeOf<SerializableGradientMaterialObject>(); }
    static void Describe(auto& type) { type.Field("gradient", &SerializableGradientMaterialObject::gradient); }
};

} // namespace shader_effects
