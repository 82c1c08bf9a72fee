#include "engine/graphics/resources/texture.h"
#include "tests/game/debug_menu/tester.h"

namespace debug_menu {
namespace {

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
    game.SavePicture("debug_controls");
}

TEST_F(DebugControls, AFieldKeepsWhatIsTypedWhenAControlBeforeItComesOrGoes) {
    auto& page = game.Get<SamplePage>();
    Press("name", Kind::Field);
    for (const char* const part : {"a", "b", "c"}) {
        game.Type(part);
        game.Run(0.1f);
        page.has_late_line = !page.has_late_line;
        game.Run(0.1f);
    }
    EXPECT_EQ(page.name, "abc");
    EXPECT_EQ(page.text, "");
}

} // namespace
} // namespace debug_menu
