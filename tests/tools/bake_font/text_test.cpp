// Baked fonts, and the text that the game makes of them.
#include "engine/graphics/resources/text.h"

#include <gmock/gmock.h>

#include "engine/graphics/renderer.h"
#include "engine/graphics/screen.h"
#include "tools/bake_font/bake_font.h"

namespace bake_font {
namespace {

using namespace engine::graphics;
using engine::Color;
using engine::Rectangle;

// The order of the fonts counts: a letter that the first one lacks, such as Ж, is taken from the
// second.
Recipe SmallRecipe() {
    return {.fonts = {FindFont("Quicksand-Bold.ttf"), FindFont("NotoSans-Bold.ttf")},
            .characters = U" 0123456789:.,<>/%=#AVTWabcdefghijklmnopqrstuvwxyzéЖ",
            .em_pixels = 48};
}

class TextTest : public testing::Test {
protected:
    // Baked at the first call and shared by the tests of this process, so no test may change it.
    static const std::shared_ptr<Font>& TestFont() {
        static const auto font = std::make_shared<Font>(Bake(SmallRecipe()));
        return font;
    }
    // Measures with the current `style`, so a test that changes the style also changes the widths
    // it asks for afterwards.
    float Width(std::string_view text) const { return MeasureText(text, style).size.x; }
    // Replaces the letters of the call before. Tests that lay out several texts in a row count on
    // that.
    TextExtent LayOut(std::string_view text, const Rectangle& place = {0, 0, 1000, 1000}) {
        return LayOutText(text, style, place, mesh);
    }
    // A letter is a rectangle of two triangles, which take 6 indices and 4 corners. Spaces add
    // none.
    size_t LetterCount() const { return mesh.indices.size() / 6; }

    // The size of 100 makes the numbers in the tests easy to follow: half an em is 50, and a digit
    // is about 70 high.
    TextStyle style{.font = TestFont(), .font_size = 100};
    Mesh mesh;
};

TEST_F(TextTest, AFontIsReadAsItWasWritten) {
    const auto bytes = WriteFont(Bake(SmallRecipe()));
    EXPECT_EQ(bytes, WriteFont(Bake(SmallRecipe())));
    const auto read = ReadFont(bytes);
    ASSERT_TRUE(read);
    EXPECT_EQ(WriteFont(*read), bytes);
    // Cuts the font off after each of the first 64 bytes, then at 64, 10037, 20010 and so on,
    // which keeps the test quick on a large font. No such piece may pass for a font.
    for (size_t size = 0; size < bytes.size(); size += size < 64 ? 1 : 9973)
        EXPECT_FALSE(ReadFont(std::span(bytes).first(size))) << size;
    EXPECT_THROW(Bake({.fonts = {"/missing.ttf"}}), std::runtime_error);
}

// Nobody should see a digit sit askew in its cell.
TEST_F(TextTest, DigitsStandInTheMiddleToThePixel) {
    engine::scene::World world;
    auto& screen = world.Part<Screen>();
    screen.SetPhone(105, 105);
    ASSERT_TRUE(screen.OpenWindow("test", 105, 105));
    auto& camera = world.New("camera").Add<Camera>();
    camera.orthographic_size = 0.525f;
    auto& text = world.New("digit").Add<TextRenderer>();
    static_cast<TextStyle&>(text) = style;
    text.font_size = 64;
    text.color = Color();
    for (char digit = '0'; digit <= '9'; ++digit) {
        text.text = digit;
        // The picture shows the new digit only after a step has drawn it.
        world.Step(1 / 64.f);
        const Image picture = screen.Picture();
        // The limits start at the wrong ends so that the first bright pixel replaces them. An
        // empty picture would pass both checks of the middle, but its height would be 0 - 105,
        // which the last check refuses.
        int left = 105, right = 0, bottom = 105, top = 0;
        for (int i = 0; i < 105 * 105; ++i)
            if (picture.pixels[size_t(i) * 4] > 127) {
                left = std::min(left, i % 105), right = std::max(right, i % 105);
                bottom = std::min(bottom, i / 105), top = std::max(top, i / 105);
            }
        // Columns run from 0 to 104, so a digit in the middle leaves as many free on the left as
        // on the right. One that ends at column 64 has to begin at 40, give or take one.
        EXPECT_NEAR(left, 104 - right, 1) << digit;
        EXPECT_NEAR(bottom, 104 - top, 1) << digit;
        EXPECT_NEAR(top - bottom, 64 * 0.7f, 2) << digit;
    }
}

TEST_F(TextTest, LettersAreKernedAndMissingOnesComeFromTheNextFont) {
    // Both sides hold two A and two V, but only "AVAV" has an A next to a V, where kerning moves
    // them together.
    EXPECT_LT(Width("AVAV"), Width("AA") + Width("VV") - 5);
    EXPECT_GT(Width("Ж"), 40);
    LayOut("aЖ é\xff");
    // The four are a, Ж, é and one letter in place of the broken byte.
    EXPECT_EQ(LetterCount(), 4);
    style.digits = Digits::Even;
    // With even digits the narrow 1 takes as much room as an 8, so a running clock does not
    // jitter.
    EXPECT_FLOAT_EQ(Width("11:11"), Width("08:46"));
}

TEST_F(TextTest, LinesBreakAtSpacesAndWhereTheyMust) {
    const float word = Width("word");
    // 2.4 words leave room for two and the space between them, and 1.1 for one. A word without
    // spaces is broken inside as soon as it is wider than the line.
    EXPECT_EQ(MeasureText("word word word", style, word * 2.4f).lines, 2);
    EXPECT_EQ(MeasureText("word word word", style, word * 1.1f).lines, 3);
    EXPECT_EQ(MeasureText("wordwordword", style, word * 2.1f).lines, 2);
    EXPECT_EQ(MeasureText("a\n\nb", style).lines, 3);
    // The space at which a line breaks does not count towards its width.
    EXPECT_LE(MeasureText("word word word", style, word * 1.1f).size.x, word * 1.001f);
    style.wrapping = Wrapping::None;
    EXPECT_EQ(MeasureText("word word word", style, word).lines, 1);
}

TEST_F(TextTest, NoWordIsLeftAloneBelowALongCentredLine) {
    // Four of the five words fit on a line, with 1% to spare for rounding. Aligned left, they
    // break into 4 and 1. Centred, one word moves down to make 3 and 2, so the widest line has
    // three words.
    const Rectangle place{0, 0, Width("word word word word") * 1.01f, 1000};
    const auto width_of = [&](HorizontalAlignment alignment) {
        style.horizontal = alignment;
        const TextExtent extent = LayOut("word word word word word", place);
        EXPECT_EQ(extent.lines, 2);
        return extent.size.x;
    };
    EXPECT_NEAR(width_of(HorizontalAlignment::Centre), Width("word word word"), 0.1);
    EXPECT_NEAR(width_of(HorizontalAlignment::Left), Width("word word word word"), 0.1);
}

TEST_F(TextTest, ALargeWordThatMovesDownMakesNoCentredTextHigher) {
    const auto height_of = [&](HorizontalAlignment alignment) {
        style.horizontal = alignment;
        // The last word is half as large and stands alone below. Moving a large word down to it
        // would make the second line higher, so here the centred text keeps the breaks of the left
        // one.
        return LayOut("word word word <size=50%>word", {0, 0, Width("word word word") * 1.01f, 1000}).size.y;
    };
    EXPECT_EQ(height_of(HorizontalAlignment::Centre), height_of(HorizontalAlignment::Left));
}

TEST_F(TextTest, TextShrinksUntilItFits) {
    style.least_size = 20;
    const TextExtent lines = LayOut("a few more words than fit", {0, 0, 300, 150});
    EXPECT_GT(lines.lines, 1);
    EXPECT_GT(lines.font_size, 20);
    EXPECT_LT(lines.font_size, 100);
    const auto [low, high] = mesh.Bounds();
    EXPECT_GE(low.x, -3);
    EXPECT_LE(high.x, 303);
    // The least size wins over the place: this text stays at 20 although it does not fit. One with
    // room to spare, as in the next line, is not enlarged.
    EXPECT_EQ(LayOut("a few more words than fit", {0, 0, 30, 15}).font_size, 20);
    EXPECT_EQ(LayOut("ab", {0, 0, 300, 150}).font_size, 100);
}

TEST_F(TextTest, TagsChangeTheLettersAfterThem) {
    EXPECT_NEAR(Width("a<space=0.5em>a"), Width("a<space=0>a") + 50, 0.1f);
    EXPECT_NEAR(Width("<size=200%>ab</size>"), Width("ab") * 2, 0.1f);
    EXPECT_NEAR(Width("<size=50>ab"), Width("ab") / 2, 0.1f);
    LayOut("a<color=#4FA77B>b</color>c");
    ASSERT_EQ(LetterCount(), 3);
    // The colours are kept per corner, four to a letter, so 0, 4 and 8 are the first corners of a,
    // b and c.
    EXPECT_EQ(mesh.colors[0], Color32(style.color));
    EXPECT_EQ(mesh.colors[4], Color32(0x4F, 0xA7, 0x7B));
    EXPECT_EQ(mesh.colors[8], Color32(style.color));
    // What is no valid tag is shown as it was typed. None of these texts has a space, so the
    // letters are as many as the bytes.
    for (const char* text : {"a<b", "a<b>", "<color=red>", "<size=>", "</b>", "<space=1e99em>"}) {
        LayOut(text);
        EXPECT_EQ(LetterCount(), std::strlen(text)) << text;
    }
}

TEST_F(TextTest, AlignmentPutsLettersAtTheEdges) {
    style.horizontal = HorizontalAlignment::Right;
    style.vertical = VerticalAlignment::Top;
    LayOut("T");
    const auto [low, high] = mesh.Bounds();
    EXPECT_NEAR(high.x, 1000, 5);
    EXPECT_NEAR(high.y, 1000, 5);
    // The T is 0.7 of its size of 100 high, so it reaches from 1000 down to 930.
    EXPECT_NEAR(low.y, 930, 5);
}

} // namespace
} // namespace bake_font
