/*
 * Checks that effects put on several sprites or particle systems at once can be taken off again.
 * The first two tests switch a group on more than once, which must not make it mistake its own
 * changes for the original colours and materials. The last one drives the animator directly on a
 * particle system.
 */
#include "library/shader_effects/groups/crossfade.h"
#include "library/shader_effects/groups/material_groups.h"
#include "tests/library/shader_effects/effects_world.h"

namespace shader_effects {
namespace {

using EffectGroups = EffectsWorld;

TEST_F(EffectGroups, AMaterialGroupThatIsEnabledTwiceStillGivesTheOwnMaterialsBack) {
    SceneObject& root = world.New("Group");
    SpriteRenderer &switched = NewRenderer(&root), &ignored = NewRenderer(&root), &asleep = NewRenderer(&root);
    asleep.GetObject().SetActive(false);
    // The root sleeps while the group is set up, so the group is first enabled with its fields
    // filled in.
    root.SetActive(false);
    auto& group = root.Add<SpriteRendererGroup>();
    group.new_material = std::make_shared<Material>();
    group.ignored_objects = {ignored};
    root.SetActive(true);
    // A second enabling with no disabling between. Remembering the materials afresh here would
    // store new_material as the sprite's own.
    group.Enabled();
    EXPECT_EQ(switched.SharedMaterial(), group.new_material);
    EXPECT_FALSE(ignored.SharedMaterial() || asleep.SharedMaterial());
    group.SetEnabled(false);
    EXPECT_FALSE(switched.SharedMaterial());
}

TEST_F(EffectGroups, ACrossfadeGivesSpritesTheirOwnColoursAndMaterialsBackWhenItIsEnabledAgain) {
    SpriteRenderer &first = NewRenderer(), &second = NewRenderer();
    first.color = {1, 0, 0, 1};
    auto& fade = world.New("Fade").Add<SpriteRendererGroupCrossfade>();
    fade.cross_in_objects = {first.GetObject()}, fade.cross_out_objects = {second.GetObject()};
    fade.multiply_color = {0, 0, 0, 0};
    fade.effect.use_effect_material = true;
    fade.effect.effect_material = std::make_shared<Material>();
    // Before swap is set, cross_in_objects get an alpha of 1 minus the progress and
    // cross_out_objects the progress itself, here 0.75 and 0.25.
    fade.SetProgress(0.25f);
    EnableAgain(fade);
    EnableAgain(fade);
    // Alpha is still 0.75 after two more enablings; fading the already faded colour would give
    // 0.5625.
    EXPECT_EQ(first.color, (Color{1, 0, 0, 0.75f}));
    EXPECT_EQ(second.color.a, 0.25f);
    EXPECT_FALSE(first.SharedMaterial());
    EXPECT_TRUE(second.SharedMaterial());
    // Progress beyond 1 counts as 1. At that end the effect material is taken off again.
    fade.SetProgress(7);
    EXPECT_EQ(second.color.a, 1);
    EXPECT_FALSE(second.SharedMaterial());
    fade.swap = true;
    EnableAgain(fade);
    // Swapping turns the roles round, so at full progress the first sprite is the visible one.
    EXPECT_EQ(first.color.a, 1);
}

TEST_F(EffectGroups, ACrossfadeChangesOldParticlesNewOnesOrBoth) {
    using enum AffectParticles;
    // Living particles hold bytes, where half of 255 is cut to 127; the system's start colour for
    // new ones holds a float. The untouched side stays at 255 or 1.
    for (const auto& [affected, old_alpha, new_alpha] :
         {std::tuple(All, 127, 0.5f), {OnlyOld, 127, 1.f}, {OnlyNew, 255, 0.5f}}) {
        auto& system = world.New("Snow").Add<engine::graphics::ParticleSystem>();
        // Time has to pass so that there is a living particle to look at.
        world.Step(0.2f);
        const CrossfadeEffect effect{.affect_particles = affected};
        CrossfadeAnimator({system.GetObject()}, {}, &effect, {}).UpdateProgress(0.5f);
        EXPECT_EQ(system.Particles()[0].start_color.a, old_alpha);
        EXPECT_EQ(system.start_color.color.a, new_alpha);
    }
}

} // namespace
} // namespace shader_effects
