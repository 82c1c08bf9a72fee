/*
 * Checks the geometry that canvas effects produce: the corners of a shade with a hole, the places
 * of children on a circle, and the second set of texture coordinates of an image. Sizes are
 * changed first and the world is stepped, so that layouts and shapes catch up before they are
 * read.
 */
#include "engine/ui/canvas.h"

#include "library/shader_effects/canvas/boolean_graphic.h"
#include "library/shader_effects/canvas/image_effects.h"
#include "library/shader_effects/canvas/radial_layout.h"
#include "tests/library/shader_effects/effects_world.h"

namespace shader_effects {
namespace {

using CanvasEffects = EffectsWorld;
using engine::ui::RectTransform;

TEST_F(CanvasEffects, AShadeWithAHoleFollowsItsParentAndItsOwnPlace) {
    auto& parent = world.New("Parent").Add<RectTransform>();
    auto& shade = parent.GetObject().NewChild("Shade").Add<BooleanGraphic>();
    // 24 indices are eight triangles, which form the frame between the outer corners and those of
    // the hole.
    EXPECT_EQ(shade.Shape().indices.size(), 24u);
    parent.SetSize({400, 300});
    world.Step(0.1f);
    EXPECT_EQ(shade.Shape().positions[0], Vector3(-200, -150));
    shade.Rect().SetAnchoredPosition({30, 0});
    world.Step(0.1f);
    // Positions are relative to the shade. Moved 30 to the right, it has to reach 30 further left
    // to cover its parent, so -200 becomes -230, while the hole moves along and keeps its corner
    // at -50.
    EXPECT_EQ(shade.Shape().positions[0], Vector3(-230, -150));
    EXPECT_EQ(shade.Shape().positions[4], Vector3(-50, -50));
}

TEST_F(CanvasEffects, ARadialLayoutPutsItsActiveChildrenOnACircle) {
    SceneObject& circle = world.New("Circle");
    circle.Add<RectTransform>().SetSize({300, 200});
    circle.Add<UIRadialLayout>();
    for (int child = 0; child < 5; ++child) circle.NewChild("Child").Add<RectTransform>().SetSize({40, 20});
    world.Step(0.1f);
    // With the fifth child switched off, four share the circle at steps of 90 degrees instead of
    // 72.
    circle.Children()[4]->SetActive(false);
    world.Step(0.1f);
    // The radius of 80 is 20 less than half the shorter side, 100. The children start at the right
    // and go round counterclockwise.
    for (int child = 0; const Vector3 place : {Vector3{80, 0}, {0, 80}, {-80, 0}, {0, -80}})
        EXPECT_LT((circle.Children()[child++]->LocalPosition() - place).Length(), 0.001f);
}

TEST_F(CanvasEffects, NoiseHasTheScaleOfTheSpriteAndNeedsNoSprite) {
    auto& image = world.New("Canvas").Add<engine::ui::Canvas>().GetObject().NewChild("Image").Add<ImageNoiseEffect>();
    // Without a sprite the second coordinates are left out; once there is one, they are measured
    // from its middle, so the first corner is at -0.5 on both axes.
    EXPECT_TRUE(image.Shape().uv[1].empty());
    image.SetSprite(NewSprite());
    EXPECT_EQ(image.Shape().uv[1][0], (Vector2{-0.5f, -0.5f}));
}

} // namespace
} // namespace shader_effects
