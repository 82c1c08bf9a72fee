/*
 * Checks what the effects have in common: the dispatcher that lends one material to equal
 * descriptions, the clock that ignores the time scale, and the small number helpers. The
 * dispatcher counts the users of a material, and a description that changes is handed in again to
 * get the right one. Two tests use a dispatcher of their own; the leak test uses the global
 * instance through real components.
 */
#include "library/shader_effects/fills/radial_fill.h"
#include "library/shader_effects/meshes/quads.h"
#include "library/shader_effects/shared/helpers.h"
#include "library/shader_effects/sheets/sheet_animation.h"
#include "library/shader_effects/sprites/wind_sway.h"
#include "tests/library/shader_effects/effects_world.h"

namespace shader_effects {
namespace {

using SharedMaterials = EffectsWorld;

MaterialInfo Grid(float columns, float rows) {
    MaterialInfo info;
    info.shader = Shader::Solid();
    info.SetFloat("_CountX", columns);
    info.SetFloat("_CountY", rows);
    return info;
}

TEST_F(SharedMaterials, EqualDescriptionsShareAndASoleUserKeepsItsMaterial) {
    MaterialDispatcher dispatcher;
    MaterialInfo one = Grid(1, 2), other = Grid(1, 2);
    // Switching off a keyword that was not on leaves the description equal to the first.
    other.DisableKeyword("GREY");
    const MaterialPointer shared = dispatcher.GetMaterial(one);
    EXPECT_EQ(dispatcher.GetMaterial(other), shared);
    // The number in the name is the count of users.
    EXPECT_EQ(shared->name, "Solid-2");

    other.SetFloat("_CountX", 3);
    // With two users the material cannot be changed under the other one, so the changed
    // description gets a new material and the old one drops to a single user.
    EXPECT_NE(dispatcher.GetMaterial(other), shared);
    EXPECT_EQ(shared->name, "Solid-1");
    one.SetFloat("_CountX", 5);
    // Its only user changes, so the same material is kept and takes the new value.
    EXPECT_EQ(dispatcher.GetMaterial(one), shared);
    EXPECT_EQ(shared->values.Get<float>("_CountX"), 5);

    dispatcher.FreeMaterial(one);
    dispatcher.FreeMaterial(other);
    EXPECT_EQ(dispatcher.MaterialCount(), 0u);
}

TEST_F(SharedMaterials, DifferentDescriptionsWithOneHashDoNotShare) {
    MaterialDispatcher dispatcher;
    MaterialInfo small = Grid(4, 4), large = Grid(8, 8), large_too = Grid(8, 8);
    // Makes sure that the two grids do collide; otherwise the test would prove nothing about the
    // comparison behind the hash.
    ASSERT_EQ(small.GetHashCode(), large.GetHashCode());
    dispatcher.GetMaterial(small);
    const MaterialPointer material = dispatcher.GetMaterial(large);
    EXPECT_EQ(material->values.Get<float>("_CountX"), 8);
    // Freeing one of two entries with the same hash must leave the other to be found.
    dispatcher.FreeMaterial(small);
    EXPECT_EQ(dispatcher.GetMaterial(large_too), material);
}

TEST_F(SharedMaterials, EnablingAnEffectAThousandTimesLeaksNoMaterial) {
    const auto count = [] { return MaterialDispatcher::Instance().MaterialCount(); };
    // The instance is shared with other tests, so the count is compared with its value at the
    // start.
    const std::size_t before = count();
    SceneObject& root = world.New("Effects");
    NewRenderer(&root).GetObject().Add<SpriteWindSway>();
    root.NewChild("Arc").Add<UIFillAmountRadial>();
    root.NewChild("Sheet").Add<UISpriteSheetAnimation>();
    auto& light = root.NewChild("Light").Add<SpriteVolumeLight>();
    for (int enabling = 0; enabling < 1000; ++enabling) {
        root.SetActive(false);
        root.SetActive(true);
        // Marking the light for a rebuild makes each round go through its material again as well.
        light.SetAllDirty();
        world.Step(0.01f);
    }
    // Four effects hold one material each, however often they were enabled.
    EXPECT_EQ(count(), before + 4);
    root.Destroy();
    world.Step(0.01f);
    EXPECT_EQ(count(), before);
}

TEST_F(SharedMaterials, TheUnscaledClockRunsWhileItHasListeners) {
    world.time_scale = 0;
    auto& provider = ShaderUnscaledTimeProvider::Instance(world);
    provider.AddListener();
    world.Step(2);
    provider.RemoveListener();
    world.Step(2);
    // The first step of 2 counts despite a time scale of 0; the second comes after the last
    // listener has left, so the clock shows 2 and not 4.
    EXPECT_EQ(engine::graphics::GlobalValues().Get<float>("_UnscaledTime"), 2);
    EXPECT_EQ(&ShaderUnscaledTimeProvider::Instance(world), &provider);
}

TEST(EffectHelpers, NumbersArePackedAndRounded) {
    // Four values of 0 to 1 take six bits each, and 7 is held to 1, so all 24 bits are set: 2^24 -
    // 1.
    EXPECT_EQ(FloatPacker::ToFloat(1, 1, 1, 7), 16777215);
    // 0.5 * 63 = 31.5 is cut to 31 and stands in the lowest bits; -1 counts as 0.
    EXPECT_EQ(FloatPacker::ToFloat(0.5f, -1, 0, 0), 31);
    // Halves go to the even neighbour: 2.5 becomes 2 and 127.5 becomes 128.
    EXPECT_EQ(ToBytes({2.5f / 255, 0.5f, 2, -1}), Color32(2, 128, 255, 0));
    EXPECT_EQ(Utilites::RandomBelow(2, 2), 2);
}

} // namespace
} // namespace shader_effects
