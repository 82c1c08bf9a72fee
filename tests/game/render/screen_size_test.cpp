/*
 * Checks the sizes that rendering derives from the screen: how much the camera shows, how many
 * pixels are drawn and how far an object shrinks. Each case sets up a screen in a bare world, or
 * passes its size directly, and compares the results with numbers worked out by hand. The screen
 * is a part of the world, so whatever changes it there is seen by the views, managers and scalers
 * of that world.
 */
#include "engine/graphics/screen.h"
#include "game/render/api/location_camera.h"
#include "game/render/visual_quality.h"

namespace render {
namespace {

TEST(LocationCamera, ShowsTheColumnsOfABoard) {
    const Vector2 screen{1080, 2340};
    const auto phone = [&](int columns) {
        return LocationCameraSizeSudokuGameStrategy(columns).GetSize(screen, {1000, 500});
    };
    // The same sum as for the tablet below, with 1000 in place of 900: 9 * 264 * 2340 / 1000 / 200
    // = 27.7992. Six columns take two thirds of it, while more than nine add nothing. On a tablet
    // the size goes on growing with the columns.
    EXPECT_FLOAT_EQ(phone(9), 27.7992f);
    EXPECT_FLOAT_EQ(phone(15), phone(9)) << "wider boards are dragged";
    EXPECT_FLOAT_EQ(phone(6), phone(9) * 6 / 9);
    const auto tablet = [&](int columns) {
        return LocationCameraSizeTabSudokuGameStrategy(columns).GetSize(screen, {1200, 900});
    };
    EXPECT_FLOAT_EQ(tablet(9), 9 * 264 * 2340 / 900.f / 200);
    EXPECT_FLOAT_EQ(tablet(15), tablet(9) * 15 / 9);
    EXPECT_FLOAT_EQ(LocationCameraSizeSagaMapStrategy().GetSize(screen, {1, 1}), 9.6f);
}

TEST(LocationCamera, KnowsTheUnsafePartOfTheScreen) {
    engine::scene::World world;
    world.Part<engine::graphics::Screen>().SetPhone(1080, 2340);
    auto& view = world.New("camera").Add<LocationCameraView>();
    EXPECT_EQ(view.SafeAreaOffset(), 0);
    // Leaves out 40 pixels at one end and 50 at the other, 90 of the 2340 in all, for an offset of
    // 0.9.
    world.Part<engine::graphics::Screen>().SetSafeArea({0, 40, 1080, 2250});
    EXPECT_FLOAT_EQ(view.SafeAreaOffset(), 0.9f);
}

TEST(LocationCamera, FindsThePlaceOfTheMapUnderAFinger) {
    engine::scene::World world;
    world.Part<engine::graphics::Screen>().SetPhone(1080, 1920);
    auto& camera = world.New("camera");
    camera.SetPosition({0, 20, 0});
    camera.Add<engine::graphics::Camera>();
    auto& view = camera.Add<LocationCameraView>();
    view.Initialize(std::make_unique<LocationCameraSizeSagaMapStrategy>());
    // The view reaches 9.6 up and down from the camera and 9.6 * 1080 / 1920 = 5.4 to each side.
    // The corner at pixel (1080, 0) is therefore at x = 5.4 and y = 20 - 9.6 = 10.4, and the depth
    // of 5 is kept.
    EXPECT_LT((view.ScreenToWorldPoint({1080, 0, 5}) - Vector3{5.4f, 10.4f, 5}).Length(), 0.001f);
}

TEST(VisualQuality, FineScreensAreDrawnWithFewerPixels) {
    constexpr float phone = 420, tablet = 280; // dots an inch
    const VisualQualityDataModel usual, none{.max_screen_smallest_size_phone = 0, .max_screen_smallest_size_tab = -1};
    struct Case {
        int width, height;
        float density;
        VisualQualityDataModel quality;
        int drawn_width, drawn_height;
    };
    // The smaller side is limited, whichever way the screen is turned, and the other follows in
    // proportion: 2560 * 1150 / 1600 = 1840, and 2400 * 850 / 1080 is cut to 1888. A side of 720
    // is under the limit and stays. A limit of 0 or -1 means no limit.
    for (const Case& c : {Case{1080, 2400, phone, usual, 850, 1888}, Case{720, 1600, phone, usual, 720, 1600},
                          Case{2400, 1080, phone, usual, 1888, 850}, Case{2560, 1600, tablet, usual, 1840, 1150},
                          Case{1080, 2400, phone, none, 1080, 2400}, Case{2560, 1600, tablet, none, 2560, 1600}}) {
        // A new world for each case, because the manager changes the size of the screen and the
        // next one would take that for the native size.
        engine::scene::World world;
        auto& screen = world.Part<engine::graphics::Screen>();
        screen.SetPhone(c.width, c.height, c.density);
        VisualQualityManager manager(world);
        manager.Initialize(c.quality);
        EXPECT_EQ(screen.Size(), (Vector2{float(c.drawn_width), float(c.drawn_height)}));
        EXPECT_EQ(manager.NativeScreenResolution(), (Vector2{float(c.width), float(c.height)}));
    }
}

TEST(VisualQuality, AConfigMayLeaveFieldsOut) {
    VisualQualityDataModel quality;
    quality.DeSerialize({});
    EXPECT_EQ(quality.max_screen_smallest_size_phone, 840);
    EXPECT_EQ(quality.max_screen_smallest_size_tab, 1150);
    quality.DeSerialize(core::serialize::DataRepository::Of(
        VisualQualityDataModel{.max_screen_smallest_size_phone = 1440, .max_screen_smallest_size_tab = 1600}));
    EXPECT_EQ(quality.max_screen_smallest_size_phone, 1440);
    EXPECT_EQ(quality.max_screen_smallest_size_tab, 1600);
}

TEST(SceneObjectWorldScaler, ShrinksOnNarrowScreens) {
    engine::scene::World world;
    auto& screen = world.Part<engine::graphics::Screen>();
    engine::scene::SceneObject& object = world.New("object");
    object.SetLocalScale({2, 2, 2});
    auto& scaler = object.Add<SceneObjectWorldScaler>();
    screen.SetPhone(1080, 2400);
    scaler.UpdateScale();
    EXPECT_EQ(object.LocalScale().x, 2) << "it does not know its screen yet";
    scaler.Initialize({1080, 1920});
    // The screen is narrower than the reference: (1080 / 2400) / (1080 / 1920) = 0.45 / 0.5625 =
    // 0.8, and 2 * 0.8 = 1.6.
    EXPECT_FLOAT_EQ(scaler.k, 0.8f);
    EXPECT_FLOAT_EQ(object.LocalScale().x, 1.6f);
    screen.SetPhone(1600, 2560);
    scaler.UpdateScale();
    // At 1600 / 2560 = 0.625 the screen is wider than the reference, so the factor stops at 1. The
    // object gets back its first scale of 2, which shows that the factor is not applied on top of
    // the earlier 1.6.
    EXPECT_EQ(object.LocalScale().x, 2);
}

} // namespace
} // namespace render
