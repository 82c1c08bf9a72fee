// The gallery as it was built, on the phones that it must look right on.
#include "engine/animation/types.h"
#include "engine/assets/assets.h"
#include "engine/base/log.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/types.h"
#include "engine/scene/types.h"
#include "engine/texts/types.h"
#include "engine/ui/control.h"
#include "engine/ui/types.h"
#include "tests/engine/ui/ui_test.h"

namespace engine::ui {
namespace {

// The size of a screen in pixels, one for each run of the test.
struct Phone {
    int width, height;
};

class GalleryTest : public testing::TestWithParam<Phone> {
protected:
    // The component types are registered before a template is loaded, and the bundles are opened
    // through assets, which is therefore the first member.
    GalleryTest() : assets(CONTENT_FOLDER) {
        auto& types = TypeList::Common();
        scene::RegisterTypes(types);
        graphics::RegisterTypes(types);
        animation::RegisterTypes(types);
        RegisterTypes(types);
        texts::RegisterTypes(types);
        // The order of files in a folder is not specified, so a path found in two bundles could
        // come from either.
        for (const auto& file : std::filesystem::directory_iterator(assets.PackagedFiles() / "BundleResources/bundles"))
            bundles.push_back(assets.Open(file.path()));
    }
    // Copies a template into the world by its path. An empty guid means that the bundle doesn't
    // have it and the next one is asked. An asset of another type ends in std::bad_cast and an
    // unknown path in KeyError.
    scene::SceneObject& Open(const std::string& path) {
        for (const auto& bundle : bundles)
            if (const std::string guid = bundle->GuidByPath(path); !guid.empty())
                return *world.Copy(dynamic_cast<scene::Template&>(*bundle->Load(guid)));
        throw KeyError("there is no template " + path);
    }
    void Frames(int count) {
        while (count-- > 0) world.Step(1 / 64.f);
    }
    // Where the player sees the middle of something.
    Vector2 OnScreen(const RectTransform& rect) {
        // The centre is taken in the rectangle's own space first, so scale and pivot are accounted
        // for on the way to the world.
        const Vector3 middle = rect.ToWorld(rect.Rect().Centre());
        const Canvas& canvas = *rect.GetObject().FindInParents<Canvas>();
        // Without a camera the canvas has its world positions in screen pixels already, so there
        // is nothing to project.
        return canvas.camera ? canvas.camera->WorldToScreen(middle).XY() : middle.XY();
    }

    assets::Assets assets;
    std::vector<std::shared_ptr<assets::Bundle>> bundles;
    // Declared last and so destroyed first, while the bundles that its objects were copied from
    // are still there.
    scene::World world;
};

TEST_P(GalleryTest, EverythingIsInSightAndCanBeTouched) {
    const LogCapture log;
    auto& screen = world.Part<graphics::Screen>();
    // The size is set before the gallery is opened, so its canvases never see another one.
    screen.SetPhone(GetParam().width, GetParam().height);
    world.Part<texts::Texts>().Load(assets);
    scene::SceneObject& gallery = Open("templates/gallery/gallery");
    // At 1/64 of a second each, this is about 7.8 seconds of game time before anything is
    // measured.
    Frames(500);

    // To look at, in the build folder.
    ASSERT_TRUE(screen.OpenWindow("gallery", GetParam().width, GetParam().height));
    Frames(1);
    const std::string size = ToText(GetParam().width) + "x" + ToText(GetParam().height);
    EXPECT_TRUE(screen.SavePicture(assets.PackagedFiles().parent_path() / ("gallery_" + size + ".png")));

    for (Control* const control : gallery.FindAll<Control>()) {
        RectTransform& rect = *control->GetObject().Get<RectTransform>();
        // A control that takes no touches can't be found by the pointer, so it is left out.
        if (!control->graphic || !control->graphic->takes_rays) continue;
        const Graphic* const touched = world.Part<Pointer>().FindGraphic(OnScreen(rect));
        // Stops the test here because the next line uses the graphic. A miss means that the
        // control's middle is off the screen or cut away.
        ASSERT_TRUE(touched) << control->GetObject().name;
        // The touched graphic may be a label or icon on the control, so the nearest control above
        // it is compared. Another one here means that something covers this control.
        EXPECT_EQ(touched->GetObject().FindInParents<Control>(), control) << control->GetObject().name;
    }

    auto& play = *gallery.FindChild("Ui/Screen/Sections/Buttons/Play")->Get<Button>();
    int clicks = 0;
    const Subscription click = play.onClick.Subscribe([&] { ++clicks; });
    auto& finger = world.Part<input::Input>();
    finger.Press(OnScreen(*play.GetObject().Get<RectTransform>()));
    // Pressed and released before a frame has run, which must still make one click.
    finger.Release();
    Frames(2);
    EXPECT_EQ(clicks, 1);
    // The capture began before the gallery was loaded, so a single logged line from loading,
    // drawing or clicking fails the test.
    for (const auto& line : log.Lines()) ADD_FAILURE() << line.sender << ": " << line.text;
}

// The second is narrower for its height than the first, and the third is wider.
INSTANTIATE_TEST_SUITE_P(Phones, GalleryTest, testing::Values(Phone{1080, 1920}, Phone{1440, 3088}, Phone{1600, 2560}));

} // namespace
} // namespace engine::ui
