// The gallery as it was built, on the phones that it must look right on.
#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "engine/graphics/screen.h"
#include "engine/texts/localized_text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/control.h"
#include "tests/game/window_layer/built_content.h"

namespace window_layer {
namespace {

using namespace engine;
using namespace engine::ui;

struct Phone {
    int width, height;
};

class GalleryTest : public testing::TestWithParam<Phone> {
protected:
    // A step of 1/64 of a second is exact in a float, so the time adds up without rounding.
    void Frames(int count) {
        while (count-- > 0) world.Step(1 / 64.f);
    }
    // Where the player sees the middle of something.
    Vector2 OnScreen(const RectTransform& rect) {
        // The rectangle must lie under a canvas, as the result of the search is used unchecked.
        // With a camera the point has to be projected; without one, world and screen coordinates
        // are the same.
        const Vector3 middle = rect.ToWorld(rect.Rect().Centre());
        const Canvas& canvas = *rect.GetObject().FindInParents<Canvas>();
        return canvas.camera ? canvas.camera->WorldToScreen(middle).XY() : middle.XY();
    }

    // Declared before the world, so the bundles outlive the objects copied from their templates.
    BuiltContent content{CONTENT_FOLDER};
    scene::World world;
};

TEST_P(GalleryTest, EverythingIsInSightAndCanBeTouched) {
    // Starts before anything is loaded, because every line logged from here on fails the test at
    // its end.
    const LogCapture log;
    auto& screen = world.Part<graphics::Screen>();
    screen.SetPhone(GetParam().width, GetParam().height);
    // Loaded before the gallery is copied, so its texts can find their terms from the start.
    world.Part<texts::Texts>().Load(content.assets);
    scene::SceneObject& gallery = *world.Copy(*content.Find("templates/gallery/gallery"));
    // About 7.8 seconds of play before the picture is taken.
    Frames(500);

    // To look at, in the build folder.
    ASSERT_TRUE(screen.OpenWindow("gallery", GetParam().width, GetParam().height));
    Frames(1);
    const std::string size = ToText(GetParam().width) + "x" + ToText(GetParam().height);
    // The size is part of the name, as in gallery_1080x1920.png, so the phones don't overwrite
    // each other's pictures.
    EXPECT_TRUE(screen.SavePicture(content.assets.PackagedFiles().parent_path() / ("gallery_" + size + ".png")));

    for (Control* const control : gallery.FindAll<Control>()) {
        RectTransform& rect = *control->GetObject().Get<RectTransform>();
        // A control without a graphic that takes rays can't be hit, so there is nothing to check.
        if (!control->graphic || !control->graphic->takes_rays) continue;
        const Graphic* const touched = world.Part<Pointer>().FindGraphic(OnScreen(rect));
        ASSERT_TRUE(touched) << control->GetObject().name;
        // The touch may land on a child such as a label, so the nearest control above it is
        // compared. Another control here means that something covers this one.
        EXPECT_EQ(touched->GetObject().FindInParents<Control>(), control) << control->GetObject().name;
    }

    auto& play = *gallery.FindChild("Ui/Screen/Sections/Buttons/Play")->Get<Button>();
    int clicks = 0;
    const Subscription click = play.onClick.Subscribe([&] { ++clicks; });
    auto& finger = world.Part<input::Input>();
    // Press and release both come before the next frame, and even so short a tap must count as one
    // click.
    finger.Press(OnScreen(*play.GetObject().Get<RectTransform>()));
    finger.Release();
    Frames(2);
    EXPECT_EQ(clicks, 1);
    for (const auto& line : log.Lines()) ADD_FAILURE() << line.sender << ": " << line.text;
}

INSTANTIATE_TEST_SUITE_P(Phones, GalleryTest, testing::Values(Phone{1080, 1920}, Phone{1440, 3088}, Phone{1600, 2560}));

} // namespace
} // namespace window_layer
