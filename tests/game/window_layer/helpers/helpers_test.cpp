/*
 * Checks the small helpers of windows one by one, most of them in a bare world with just the
 * objects they need; the camera conversions need a whole played game. The cases are tables of
 * inputs with expected results, and values outside an enumeration must throw. Helpers that report
 * events are fed repeated signals, to prove that a listener hears only real changes.
 */
#include <gmock/gmock.h>

#include "engine/graphics/renderer.h"
#include "engine/graphics/screen.h"
#include "game/game_foundation/formatting/large_number.h"
#include "game/window_layer/helpers/buttons_pool.h"
#include "game/window_layer/helpers/cameras.h"
#include "game/window_layer/helpers/cartoon.h"
#include "game/window_layer/helpers/handlers.h"
#include "game/window_layer/helpers/rectangles.h"
#include "game/window_layer/helpers/text_converters.h"
#include "game/window_layer/infrastructure/canvas_components.h"
#include "tests/game/played_game.h"

namespace window_layer::helpers {
namespace {

using engine::Value;
using engine::Vector3;
using engine::graphics::Screen;
using engine::scene::World;

TEST(WindowHelpers, ConvertNumbersToTexts) {
    using enum StrConverterType;
    using game_foundation::formatting::LargeNumber;
    // 90 / 60 and 5400 / 3600 both give 1.5, and 25 percent becomes 1 + 25 / 100. The same rule
    // holds for whole, fractional and large numbers, while a text that is no number passes
    // unchanged.
    const std::tuple<StrConverterType, Value, std::string> cases[]{
        {SecToMin, 90, "1.5"},
        {SecToHour, std::int64_t(5400), "1.5"},
        {PercentageAsMultiplier, 25.f, "1.25"},
        {SecToMin, std::make_shared<LargeNumber>(LargeNumber::Of(90)), "1.5"},
        {SecToMin, "soon", "soon"},
        {None, 90, "90"}};
    for (const auto& [kind, value, text] : cases) EXPECT_EQ(StrConverterController::Convert(kind, value), text);
    EXPECT_THROW(StrConverterController::Convert(StrConverterType(9), 1), engine::KeyError);
}

TEST(WindowHelpers, FindTheCornersOfATurnedRectangle) {
    using enum RectTransformCornerTypes;
    World world;
    auto& rectangle = world.New("Card").Add<engine::ui::RectTransform>();
    rectangle.SetSize({200, 100});
    const auto texture =
        std::make_shared<engine::graphics::Texture>(engine::graphics::Image{.width = 64, .height = 64});
    // The pivot is given in pixels of the sprite, not of the texture: 0 / 40 and 10 / 20 make (0,
    // 0.5), the middle of the left edge.
    const engine::graphics::Sprite sprite(texture, {.place = {0, 0, 40, 20}, .pivot = {0, 10}});
    ApplyPivotFromSprite(rectangle, sprite);
    // The rectangle spans x from 0 to 200 and y from -50 to 50 around its pivot. A quarter turn
    // maps (x, y) to (-y, x), so the bottom left corner (0, -50) lands on (50, 0) and the top
    // right (200, 50) on (-50, 200).
    rectangle.GetObject().Rotate({0, 0, 1}, 90);
    const std::tuple<RectTransformCornerTypes, float, float> cases[]{
        {Center, 0, 100},      {BottomLeft, 50, 0},    {CenterLeft, 0, 0},
        {TopLeft, -50, 0},     {TopCenter, -50, 100},  {TopRight, -50, 200},
        {CenterRight, 0, 200}, {BottomRight, 50, 200}, {BottomCenter, 50, 100}};
    for (const auto& [corner, x, y] : cases)
        EXPECT_LT((GetWorldCorner(rectangle, corner) - Vector3(x, y, 0)).Length(), 0.01) << engine::ToText(corner);
    EXPECT_THROW(GetWorldCorner(rectangle, RectTransformCornerTypes(-1)), engine::ArgumentError);
}

TEST(WindowHelpers, ReportEachChangeOfVisibilityOnce) {
    World world;
    auto& renderer = world.New("Bird").Add<engine::graphics::SpriteRenderer>();
    std::vector<bool> heard;
    const auto listener = renderer.GetObject().Add<ObjectVisibilityHandler>().VisibilityChanged.Subscribe(
        [&](bool is_visible) { heard.push_back(is_visible); });
    // The first false is no change, as the handler starts from hidden, and the second true repeats
    // the first, so two reports remain.
    for (const bool is_visible : {false, true, true, false}) renderer.VisibilityChanged.Raise(is_visible);
    EXPECT_THAT(heard, testing::ElementsAre(true, false));
}

TEST(WindowHelpers, OnlyLogAWarningForAButtonThatWasNeverSubscribed) {
    engine::LogCapture log;
    World world;
    // Unsubscribing an unknown button must not throw; it leaves one warning under the name of the
    // object.
    ButtonsPool().Unsubscribe(world.New("Stray").Add<engine::ui::Button>());
    EXPECT_EQ(log.Count(engine::LogChannel::Warning, "Stray"), 1);
}

TEST(WindowHelpers, FitACartoonToTheScreenAndReportItsEndOnce) {
    World world;
    auto& cartoon = world.New("Cartoon").Add<CartoonControllerView>();
    cartoon.camera = cartoon.GetObject().Add<CartoonCameraView>();
    cartoon.timeline_player = cartoon.GetObject().Add<engine::animation::ClipPlayer>();
    // Narrow screens keep a half width of 5.4: 2400 / 1080 * 5.4 = 12. A height of 3000 would give
    // 15 but stops at 12.6. The two widest screens keep 7.2: 2048 / 1536 * 7.2 = 9.6.
    for (const auto& [width, height, size] : {std::tuple{1080, 1920, 9.6f},
                                              {1080, 2400, 12},
                                              {1080, 3000, 12.6f},
                                              {1536, 2048, 9.6f},
                                              {2048, 2048, 7.2f}}) {
        world.Part<Screen>().SetPhone(width, height);
        // Called again for each phone, because the size is worked out from the screen of that
        // moment.
        cartoon.Initialize();
        EXPECT_NEAR(cartoon.GetObject().Get<engine::graphics::Camera>()->orthographic_size, size, 0.001) << height;
    }
    int ends = 0;
    const auto listener = cartoon.Completed.Subscribe([&] { ++ends; });
    cartoon.timeline_player->Stopped.Raise();
    // A player that stops twice must still end the cartoon once.
    cartoon.timeline_player->Stopped.Raise();
    EXPECT_EQ(ends, 1);
}

TEST(WindowHelpers, ConvertPositionsBetweenTheCameras) {
    PlayedGame game;
    auto& cameras = game.Get<render::IGameRenderManager>();
    // Makes the location camera twice as large as the UI camera, so 4 units there are 2 in the UI,
    // and 3 in the UI are 6 there.
    cameras.LocationCamera().orthographic_size = 19.2f;
    EXPECT_NEAR(LocationToUiPosition(cameras, {4, 0, 0}).x, 2, 0.001);
    EXPECT_NEAR(LocationToGamePosition(cameras, {1080, 960, 0}).x, 10.8, 0.001);
    EXPECT_NEAR(UiToLocationWorldSize(cameras, 3), 6, 0.001);
    EXPECT_NEAR(LocationWorldToCanvasScreenSize(cameras, 2), 100, 0.01);

    EXPECT_EQ(&CameraTools::GetCameraTransform(game.World(), CameraTools::UiLayer), &cameras.UiCamera().GetObject());
    auto& bird = game.World().New("Bird");
    // A height of 15 is inside the 19.2 of the location camera but above the view of the UI
    // camera.
    bird.SetPosition({0, 15, 0});
    EXPECT_TRUE(IsObjInCamera(cameras.LocationCamera(), &bird));
    EXPECT_FALSE(IsObjInCamera(cameras.UiCamera(), &bird));
    // A disabled camera doesn't count for its layer, so the search finds none and throws.
    cameras.UiCamera().SetEnabled(false);
    EXPECT_THROW(CameraTools::GetCameraTransform(game.World(), CameraTools::UiLayer), engine::StateError);
}

TEST(WindowHelpers, ScaleACanvasInTheWorldWithTheScreen) {
    using enum engine::ui::ScreenMatchMode;
    World world;
    ui_framework::windows::UiScriptableConfigProvider config;
    const ui_framework::windows::CanvasSettingsProvider settings(config, world);
    world.Part<CanvasSettingsProviderContext>().context = &settings;
    world.Part<Screen>().SetPhone(1080, 2400);
    // The phone is 1 times the reference width and 1.25 times its height. Expand takes the smaller
    // factor and Shrink the larger, and the object's scale is that factor divided by 1.25: 1 /
    // 1.25 = 0.8 and 1.25 / 1.25 = 1. Matching lies between them.
    for (const auto& [mode, scale] : {std::pair{Expand, 0.8f}, {Shrink, 1}, {MatchWidthOrHeight, 0.8365f}}) {
        config.window_canvas_config = {.reference_resolution = {1080, 1920}, .screen_match_mode = mode};
        // Each mode gets a new object, and its scale must be right as soon as the component is
        // added, without a frame.
        EXPECT_NEAR(world.New("Sign").Add<WorldCanvasScaler>().GetObject().LocalScale().x, scale, 0.001);
    }
}

} // namespace
} // namespace window_layer::helpers
