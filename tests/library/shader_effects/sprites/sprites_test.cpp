/*
 * Checks effects that replace the sprite or material of a renderer. The extra vertex data goes
 * into a sprite of the effect's own, because the original may be shown by other renderers too, and
 * disabling the effect puts the original back. Fields set after the component was added take
 * effect when it is enabled again or told that it was animated.
 */
#include "library/shader_effects/sprites/dirty.h"
#include "library/shader_effects/sprites/displacement.h"
#include "library/shader_effects/sprites/wind_sway.h"
#include "tests/library/shader_effects/effects_world.h"

namespace shader_effects {
namespace {

using SpriteEffects = EffectsWorld;

TEST_F(SpriteEffects, SwayingSpritesShareAMaterialAndGetTheirOwnBack) {
    SpriteRenderer &tree = NewRenderer(), &other = NewRenderer();
    const SpritePointer own_sprite = tree.sprite;
    const auto own_material = std::make_shared<Material>();
    tree.SetSharedMaterial(own_material);
    auto& wind = tree.GetObject().Add<SpriteWindSway>();
    other.GetObject().Add<SpriteWindSway>();
    EXPECT_EQ(tree.SharedMaterial(), other.SharedMaterial());
    // Being enabled again must not make the effect take its own sprite and material for the
    // originals, which the end of the test compares.
    EnableAgain(wind);
    EXPECT_EQ(tree.sprite->shape.tangents.at(3), (Vector4{0.25f, 0.5f, 0.5f, 0.5f}));
    EXPECT_TRUE(own_sprite->shape.tangents.empty());

    // The sprites share one material, so what differs between them is read from the renderer. A
    // quarter turn moves the force of 0.2 from x to y; the comparison is a near one because the
    // cosine of 90 degrees is not exactly 0 in floats.
    wind.SetAngle(90);
    for (const auto& [name, value] :
         {std::pair("_ForceX", 0.f), {"_ForceY", 0.2f}, {"_DirectX", -1.f}, {"_PivotX", 1.f}, {"_PivotY", 0.5f}})
        EXPECT_NEAR(tree.values.Get<float>(name), value, 1e-5) << name;

    wind.SetEnabled(false);
    EXPECT_EQ(tree.sprite, own_sprite);
    EXPECT_EQ(tree.SharedMaterial(), own_material);
}

TEST_F(SpriteEffects, RipplesIgnoreAMaskThatDoesNotFitTheSprite) {
    SpriteRenderer& water = NewRenderer();
    auto& ripples = water.GetObject().Add<SpriteDisplacement>();
    ripples.displacement_speed_x = -128, ripples.displacement_speed_y = 127, ripples.displacement_power_x = 255;
    ripples.sprite_mask = NewSprite();
    EnableAgain(ripples);
    // Read as four six-bit numbers from the lowest up, this is 0, 62, 62 and 0, the form that
    // FloatPacker makes.
    EXPECT_EQ(water.sprite->shape.uv[3][0].y, 62 * 64 + 62 * 4096);
    EXPECT_EQ(water.sprite->shape.uv[1], ripples.sprite_mask->shape.uv[0]);

    // The mask now has more corners than the sprite, so its coordinates cannot be matched corner
    // by corner. The effect then leaves them out and shows a white mask.
    ripples.sprite_mask->shape.AddQuad({}, {});
    EnableAgain(ripples);
    EXPECT_TRUE(water.sprite->shape.uv[1].empty());
    EXPECT_EQ(water.values.Get<PlacedTexture>("_NormalMask").texture, Texture::White());
}

TEST_F(SpriteEffects, DirtDoesNotChangeTheSpriteThatOthersShow) {
    SpriteRenderer& wall = NewRenderer();
    const SpritePointer own = wall.sprite;
    auto& dirt = wall.GetObject().Add<SpriteDirty>();
    dirt.position_offset = {1, 0}, dirt.scale = {0.5f, 0.5f};
    dirt.OnAnimated();
    // The first corner is at -0.4; moved by 1 and scaled by 0.5 it gives 0.6 * 0.5 = 0.3.
    EXPECT_FLOAT_EQ(wall.sprite->shape.uv[1][0].x, 0.3f);
    dirt.SetEnabled(false);
    EXPECT_EQ(wall.sprite, own);
    EXPECT_TRUE(own->shape.uv[1].empty());
}

} // namespace
} // namespace shader_effects
