/*
 * Checks two animators by stepping time by hand: one moves the offset of a renderer's texture, the
 * other picks which clip a state plays. The first must work on the renderer's own material, the
 * second must stay with its choice for a number of entries.
 */
#include "library/shader_effects/animators/animators.h"

#include "engine/animation/animator.h"
#include "tests/library/shader_effects/effects_world.h"

namespace shader_effects {
namespace {

using EffectAnimators = EffectsWorld;

TEST_F(EffectAnimators, AScrollingTextureLeavesTheSharedMaterialAlone) {
    SpriteRenderer& renderer = NewRenderer();
    const auto shared = std::make_shared<Material>();
    renderer.SetSharedMaterial(shared);
    renderer.GetObject().Add<MaterialOffsetAnimator>().speed_x = -6000;
    for (int second = 0; second < 3; ++second) world.Step(1);
    // Three seconds at -6000 make -18000, which comes out as -8000 because a whole 10000 is
    // dropped. The renderer now has a material of its own, so the shared one stays empty.
    EXPECT_EQ(renderer.SharedMaterial()->values.Get<PlacedTexture>("_MainTex").offset.x, -8000);
    EXPECT_TRUE(shared->values.IsEmpty());
}

TEST_F(EffectAnimators, AClipIsChosenByItsProbabilityAndKeptForItsLoops) {
    using namespace engine::animation;
    auto& animator = world.New("Tree").Add<Animator>();
    animator.machine = std::make_shared<StateMachine>();
    animator.machine->start = "Idle";
    State& idle = animator.machine->states["Idle"];
    idle.clip_by = RandomAnimationList::ParameterName;
    for (const float length : {1.f, 2.f}) {
        idle.clips.push_back(std::make_shared<Clip>());
        engine::TypeOf<Clip>().Read({{"length", length}}, idle.clips.back().get());
    }
    RandomAnimationList list;
    const auto next_length = [&] {
        // The state picks its clip by the parameter that the list sets, so Entered comes before
        // Play.
        list.Entered(animator);
        animator.Play("Idle");
        animator.Advance(0);
        animator.Advance(0.5f);
        // Recovers the length of the clip: half a second of a clip of length 2 is 0.25 rounds, and
        // 0.5 / 0.25 is 2.
        return 0.5f / animator.CurrentRounds();
    };
    list.animations = {{0, 2, 3}, {1, 2, 3}};
    EXPECT_EQ(next_length(), 2);
    // The entry beginning with 1 is the one picked, and its place selects the clip. After the swap
    // that is the clip of length 1, but the earlier choice holds for two entries, so the change
    // shows at the third.
    std::swap(list.animations[0], list.animations[1]);
    EXPECT_EQ(next_length(), 2);
    EXPECT_EQ(next_length(), 1);
}

} // namespace
} // namespace shader_effects
