/*
 * Runs camera effects for a while and checks their visible results: where drifting shapes get to,
 * which background settings stay in force, and what texture a temporary pass renders into. The
 * shapes are updated directly, while the two components run through world steps.
 */
#include "engine/base/log.h"
#include "library/shader_effects/cameras/blur_shapes_background.h"
#include "library/shader_effects/cameras/temporary_pass.h"
#include "tests/library/shader_effects/effects_world.h"

namespace shader_effects {
namespace {

using CameraEffects = EffectsWorld;
using engine::graphics::Camera;

TEST_F(CameraEffects, DriftingShapesBounceOffTheEdgesOrComeInAtTheOtherSide) {
    BlurShape bouncing({.sprite = NewSprite()}, {5, 5});
    // Constant start direction, with no spin and no boost, so that the place where it comes back
    // in can be compared exactly.
    BlurShape passing({.sprite = NewSprite(),
                       .min_angular_speed = 0,
                       .max_angular_speed = 0,
                       .speed_boost = 0,
                       .start_direct = StartDirectType::Constant},
                      {5, 5});
    float leftmost = 0, farthest = 0;
    // 2000 frames of 0.05 make 100 seconds of drifting.
    for (int frame = 0; frame < 2000; ++frame) {
        bouncing.Update(0.05f), passing.Update(0.05f);
        leftmost = std::min(leftmost, passing.Position().x);
        farthest = std::max({farthest, std::abs(bouncing.Position().x), std::abs(bouncing.Position().y)});
    }
    // The passing shape comes in from well outside the bound of 5, while the bouncing one may
    // overstep it by less than 0.5.
    EXPECT_FLOAT_EQ(leftmost, -8.2f);
    EXPECT_LT(farthest, 5.5f);
    const float x = bouncing.Position().x;
    bouncing.UpdateBounds({10, 5});
    // Places scale with the bounds: twice the width, from 5 to 10, doubles x.
    EXPECT_FLOAT_EQ(bouncing.Position().x, 2 * x);
}

TEST_F(CameraEffects, ABackgroundKeepsItsSettingsWhenANameIsUnknown) {
    auto& camera = world.New("Camera").Add<Camera>();
    auto& background = camera.GetObject().Add<BlurShapesBackground>();
    const auto settings = std::make_shared<BlurShapesSettings>();
    settings->name = "Default", settings->background_color = {0, 1, 0, 1}, settings->shapes.resize(2);
    background.SetSettings(settings);
    const auto collection = std::make_shared<BlurShapesSettingsCollection>();
    collection->collection = {settings};
    background.SetSettingsCollection(collection);
    // Differs from "Default" in its first letter's case, which is enough to make it unknown. The
    // two shapes and the green background set before must survive that.
    background.SetSettings("default");
    world.Step(0.1f);
    EXPECT_EQ(background.Shapes().size(), 2u);
    EXPECT_EQ(camera.background, settings->background_color);
}

TEST_F(CameraEffects, ATemporaryPassHasHalfTheTargetsResolutionAndStopsWithoutRenderers) {
    world.New("Camera").Add<Camera>();
    SceneObject& object = world.New("Pass");
    // Inactive while it is being set up, so that the pass does not start before it has its target
    // and renderers.
    object.SetActive(false);
    auto& pass = object.Add<TemporaryPass>();
    SpriteRenderer &target = NewRenderer(), &hidden = NewRenderer();
    target.size = {3.01f, 1.01f};
    pass.target = target, pass.temporary_renders = {hidden};
    object.SetActive(true);
    world.Step(0.1f);
    const auto texture = target.SharedMaterial()->values.Get<PlacedTexture>("_Temporary").texture;
    // At 100 pixels to a unit the target measures 301 x 101; half of that is 150.5 x 50.5, and the
    // fractions are dropped.
    EXPECT_EQ(std::pair(texture->Width(), texture->Height()), std::pair(150, 50));
    EXPECT_FALSE(hidden.IsEnabled());

    // Has to exist before the empty pass starts, or the error would not be counted. With nothing
    // to draw, the pass switches itself off and reports it once.
    const engine::LogCapture log;
    auto& empty = world.New("Empty").Add<TemporaryPass>();
    world.Step(0.1f);
    EXPECT_FALSE(empty.IsEnabled());
    EXPECT_EQ(log.Count(engine::LogChannel::Error, "Temporary Renders should be more then 0"), 1);
}

} // namespace
} // namespace shader_effects
