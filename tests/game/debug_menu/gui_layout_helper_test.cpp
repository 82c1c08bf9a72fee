/*
 * Tests layout and keyboard focus of the debug controls on a page made for this purpose. The page
 * draws its controls anew from its fields and stores what the text controls return, so a test can
 * type through the game and read the result from the page.
 */
#include "engine/graphics/resources/texture.h"
#include "engine/input/input.h"
#include "tests/game/debug_menu/tester.h"

namespace debug_menu {
namespace {

using engine::input::Key;

// A page with the controls that no page of the game uses.
struct SamplePage final : BaseDebugMenu {
    explicit SamplePage(IDebugMenuHolder& holder) : BaseDebugMenu(holder, "Sample") {}
    void Draw() override {
        {
            const gui::Row row;
            gui::DrawFlexibleButton("Before");
            gui::DrawTexturedLabelField(*swatch, "Red", "A colour");
            gui::DrawFlexibleButton("After");
        }
        // Comes before both text controls, so switching it shifts their places in the order of
        // drawing.
        if (has_late_line) gui::DrawFlexibleButton("Late");
        text = gui::DrawFlexibleTextArea(text);
        gui::DrawFlexibleButton("Last");
        name = gui::DrawTextField(name, 300);
    }
    std::shared_ptr<gui::Texture> swatch = gui::GenerateTexture({50, 50}, {1, 0, 0, 1});
    bool has_late_line = false;
    std::string text, name = "name";
};

struct DebugControls : Tester {
    DebugControls()
        : Tester([](auto& program) { program.services.template Add<SamplePage>().template As<IDebugMenu>(); }) {
        OpenPage("Sample");
    }
};

TEST_F(DebugControls, ALabelWithAPictureFitsItsRowAndATextAreaTakesText) {
    const float height = Find(Kind::Button, "Before").place.y;
    EXPECT_NEAR(Find(Kind::Label, "Red").place.y, height, 1);
    EXPECT_NEAR(Find(Kind::Button, "After").place.y, height, 1);

    Type("some words");
    EXPECT_EQ(game.Get<SamplePage>().text, "some words");
    auto& input = game.World().Part<engine::input::Input>();
    // Traced: "some words" loses its last letter, the cursor steps back over the "d", and the
    // second erasing takes the "r", which leaves "some wod".
    for (const auto key : {Key::Erase, Key::Left, Key::Erase}) {
        input.PressKey(key);
        game.Run(0.1f);
        input.ReleaseKey(key);
    }
    EXPECT_EQ(game.Get<SamplePage>().text, "some wod");
    game.SavePicture("debug_controls");
    const auto pixels = game.World().Part<engine::graphics::Screen>().Picture().pixels;
    EXPECT_FALSE(std::ranges::search(pixels, std::array{255, 0, 0, 255}).empty()) << "the swatch is not drawn";
}

TEST_F(DebugControls, AFieldKeepsWhatIsTypedWhenAControlBeforeItComesOrGoes) {
    auto& page = game.Get<SamplePage>();
    Press("name", Kind::Field);
    for (const char* const part : {"a", "b", "c"}) {
        game.Type(part);
        game.Run(0.1f);
        // The line appears after "a", goes after "b" and returns after "c". The field must keep
        // the focus each time, and the empty text below shows that no letter went astray.
        page.has_late_line = !page.has_late_line;
        game.Run(0.1f);
    }
    EXPECT_EQ(page.name, "abc");
    EXPECT_EQ(page.text, "");
}

} // namespace
} // namespace debug_menu
