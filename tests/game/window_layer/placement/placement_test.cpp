/*
 * Checks components that place objects: a constraint that holds an element at an offset from
 * another one, a sprite scaled to cover the view of a camera, and paths over a walkable mesh. The
 * constraint and the sprite do their work while the world steps, so positions and sizes are read
 * only after a step.
 */
#include "engine/graphics/screen.h"
#include "engine/ui/image.h"
#include "game/window_layer/placement/auto_fill_scale.h"
#include "game/window_layer/placement/nav_mesh.h"
#include "game/window_layer/placement/position_constraint.h"
#include "tests/game/window_layer/views_page.h"

namespace window_layer::placement {
namespace {

using engine::Vector2;
using engine::ui::RectTransform;

TEST(PositionConstraint, KeepsItsOffsetWhenTheSourceMovesOrGrows) {
    engine::scene::World world;
    auto &source = world.New("Source").Add<RectTransform>(), &element = world.New("Element").Add<RectTransform>();
    // The element is tied to the middle of the right side of its source, so growth in width moves
    // it by half the change and growth in height does not move it.
    element.SetAnchors({1, 0.5f}, {1, 0.5f});
    element.GetObject().SetPosition({70, 5});
    auto& constraint = element.GetObject().Add<UiPositionConstraint>();
    const auto place = [&] {
        world.Step(0.1f);
        return element.GetObject().Position().XY();
    };
    // There is no source yet to measure an offset from.
    EXPECT_THROW(constraint.SaveOffsetAndActivate(), engine::StateError);
    constraint.source = source;
    // Before activation an offset has no effect, and the source gets no helper component.
    constraint.offset = {1, 1};
    EXPECT_EQ(place(), (Vector2{70, 5}));
    EXPECT_FALSE(source.GetObject().Get<UiPositionTarget>());

    // Replaces the offset set above with the present distance: the right side of the source is at
    // 50, so 70 gives an offset of (20, 5).
    constraint.SaveOffsetAndActivate();
    EXPECT_EQ(place(), (Vector2{70, 5}));
    source.GetObject().SetPosition({100, 200});
    EXPECT_EQ(place(), (Vector2{170, 205}));
    source.SetSize({120, 140});
    // The right side is now at 100 + 120 / 2 = 160, and the offset of 20 gives 180.
    EXPECT_EQ(place(), (Vector2{180, 205}));
    constraint.offset = {};
    EXPECT_EQ(place(), (Vector2{160, 200}));
    // The element stays where it was last placed and follows its source no more.
    constraint.ClearTarget();
    source.GetObject().SetPosition({});
    EXPECT_EQ(place(), (Vector2{160, 200}));
}

using CoveringSprite = ViewsPage;

TEST_F(CoveringSprite, WaitsForItsCameraAndCoversTheWholeScreen) {
    ExpectError("Invalid sprite");
    World().New("Broken").Add<AutoFillScaleComponent>();

    SceneObject& object = World().New("Backdrop");
    // Kept inactive until its sprite and camera name are set, so that the component does not start
    // without them as the one above does.
    object.SetActive(false);
    auto& fill = object.Add<AutoFillScaleComponent>();
    fill.sprite = object.Add<engine::graphics::SpriteRenderer>();
    fill.sprite->sprite = At<engine::ui::Image>("Picture").Sprite();
    fill.camera_name = "Late";
    object.SetActive(true);
    // The named camera does not exist yet; the component has to wait for it without an error.
    Run(0.1f);
    auto& camera = World().New("Late").Add<engine::graphics::Camera>();
    const auto side = [&] {
        Run(0.1f);
        return object.LocalScale().x * fill.sprite->sprite->Size().x;
    };
    EXPECT_NEAR(side(), 19.2, 1e-3);
    World().Part<engine::graphics::Screen>().SetPhone(2000, 1000);
    camera.orthographic_size = 5;
    // The view is 2 * 5 = 10 high and 10 * 2000 / 1000 = 20 wide. The longer side decides, and the
    // scale follows both the camera and the screen after the first fit.
    EXPECT_NEAR(side(), 20, 1e-3);
}

TEST(GroundPaths, GoRoundCornersAndReportAnEndThatCanNotBeReached) {
    NavMesh ground;
    // An L, and an island.
    for (const Vector2 corner : {Vector2{0, 0}, {4, 0}, {4, 4}, {20, 0}}) {
        const auto [x, y] = corner;
        ground.triangles.push_back({{{x, y}, {x + 4, y}, {x + 4, y + 4}}});
        // Both triangles share the diagonal of a square with sides of 4, so neighbouring squares
        // join along whole edges.
        ground.triangles.push_back({{{x, y}, {x, y + 4}, {x + 4, y + 4}}});
    }
    NavMeshPath straight, bent, none;
    ASSERT_TRUE(NavMeshExtensions::TryGetPath(ground, {1, 2}, {7, 2}, straight));
    EXPECT_EQ(straight.corners.size(), 2u);
    ASSERT_TRUE(NavMeshExtensions::TryGetPath(ground, {1, 4}, {4.5f, 7}, bent));
    // The direct line would leave the L, so the path bends at its inner corner.
    EXPECT_THAT(bent.corners, testing::ElementsAre(Vector2{1, 4}, Vector2{4, 4}, Vector2{4.5f, 7}));
    // The bent path is 3 + 3.04 = 6.04 long against 6 for the straight one, so the comparison must
    // add up all pieces.
    EXPECT_TRUE(NavMeshExtensions::IsLongerThan(bent, straight) && NavMeshExtensions::IsShorterThan(straight, bent));

    EXPECT_EQ(ground.CalculatePath({1, 1}, {21, 1}).status, NavMeshPathStatus::Partial);
    // This end lies in the notch of the L, on no triangle.
    EXPECT_FALSE(NavMeshExtensions::TryGetPath(ground, {1, 1}, {1, 7}, none));
    // A path that was not found is neither shorter nor longer, so it can not win a choice by
    // length.
    EXPECT_FALSE(NavMeshExtensions::IsLongerThan(bent, none) || NavMeshExtensions::IsShorterThan(none, bent));
}

} // namespace
} // namespace window_layer::placement
