/*
 * Checks conversions between the worlds of the location camera and the interface camera, the
 * corners of a rotated rectangle, and the reporting of visibility changes. The conversions depend
 * on the size of both cameras and on the screen, so the location camera gets a fixed size before
 * any number is compared.
 */
#include "game/window_layer/placement/cameras.h"

#include <gmock/gmock.h>

#include "engine/graphics/renderer.h"
#include "game/window_layer/placement/rectangles.h"
#include "game/window_layer/placement/visibility.h"
#include "tests/game/played_game.h"

namespace window_layer::placement {
namespace {

using engine::Vector3;
using engine::scene::World;

TEST(CameraWorlds, PositionsAndSizesAreConvertedBetweenThem) {
    PlayedGame game;
    auto& cameras = game.Get<render::IGameRenderManager>();
    // Twice the size of the interface camera, so 4 units of the location are 2 of the interface,
    // and 3 of the interface are 6 of the location. Half the visible width is 19.2 * 1080 / 1920 =
    // 10.8, where pixel 1080 lies. The height of 38.4 units spans 1920 pixels, 50 for each unit,
    // so 2 units give 100.
    cameras.LocationCamera().orthographic_size = 19.2f;
    EXPECT_NEAR(LocationToUiPosition(cameras, {4, 0, 0}).x, 2, 0.001);
    EXPECT_NEAR(LocationToGamePosition(cameras, {1080, 960, 0}).x, 10.8, 0.001);
    EXPECT_NEAR(UiToLocationWorldSize(cameras, 3), 6, 0.001);
    EXPECT_NEAR(LocationWorldToCanvasScreenSize(cameras, 2), 100, 0.01);

    EXPECT_EQ(&CameraTools::GetCameraTransform(game.World(), CameraTools::UiLayer), &cameras.UiCamera().GetObject());
    auto& bird = game.World().New("Bird");
    // A height of 15 is inside the 19.2 of the location camera but above the 9.6 of the interface
    // camera.
    bird.SetPosition({0, 15, 0});
    EXPECT_TRUE(IsObjInCamera(cameras.LocationCamera(), &bird));
    EXPECT_FALSE(IsObjInCamera(cameras.UiCamera(), &bird));
    // A disabled camera does not count as the camera of its layer, so the lookup throws.
    cameras.UiCamera().SetEnabled(false);
    EXPECT_THROW(CameraTools::GetCameraTransform(game.World(), CameraTools::UiLayer), engine::StateError);
}

TEST(Corners, AreFoundOnATurnedRectangle) {
    using enum RectTransformCornerTypes;
    World world;
    auto& rectangle = world.New("Card").Add<engine::ui::RectTransform>();
    rectangle.SetSize({200, 100});
    const auto texture =
        std::make_shared<engine::graphics::Texture>(engine::graphics::Image{.width = 64, .height = 64});
    // The pivot is given in pixels of the sprite: (0, 10) of 40 by 20 becomes (0, 0.5) of the
    // rectangle, the middle of its left side.
    const engine::graphics::Sprite sprite(texture, {.place = {0, 0, 40, 20}, .pivot = {0, 10}});
    ApplyPivotFromSprite(rectangle, sprite);
    rectangle.GetObject().Rotate({0, 0, 1}, 90);
    // Before the turn the rectangle spans x from 0 to 200 and y from -50 to 50 around its pivot. A
    // turn by 90 degrees takes (x, y) to (-y, x), so the bottom left corner (0, -50) lands on (50,
    // 0).
    const std::tuple<RectTransformCornerTypes, float, float> cases[]{
        {Center, 0, 100},      {BottomLeft, 50, 0},    {CenterLeft, 0, 0},
        {TopLeft, -50, 0},     {TopCenter, -50, 100},  {TopRight, -50, 200},
        {CenterRight, 0, 200}, {BottomRight, 50, 200}, {BottomCenter, 50, 100}};
    for (const auto& [corner, x, y] : cases)
        EXPECT_LT((GetWorldCorner(rectangle, corner) - Vector3(x, y, 0)).Length(), 0.01) << engine::ToText(corner);
    EXPECT_THROW(GetWorldCorner(rectangle, RectTransformCornerTypes(-1)), engine::ArgumentError);
}

TEST(Visibility, EachChangeIsReportedOnce) {
    World world;
    auto& renderer = world.New("Bird").Add<engine::graphics::SpriteRenderer>();
    std::vector<bool> heard;
    const auto listener = renderer.GetObject().Add<ObjectVisibilityHandler>().VisibilityChanged.Subscribe(
        [&](bool is_visible) { heard.push_back(is_visible); });
    // The first false changes nothing and the second true repeats the first, so two reports
    // remain.
    for (const bool is_visible : {false, true, true, false}) renderer.VisibilityChanged.Raise(is_visible);
    EXPECT_THAT(heard, testing::ElementsAre(true, false));
}

} // namespace
} // namespace window_layer::placement
