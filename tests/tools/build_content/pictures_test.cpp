/*
 * Checks the way of a picture from an SVG drawing to its place on an atlas page. DrawPicture gives
 * pixels from the top row down, with pivot and border beside them; PackAtlas takes pointers to
 * such pictures and gives each a page and a position, in the order of the input. Pages hold their
 * rows from the bottom up, so the second test turns the rows over when it compares.
 */
#include "tools/build_content/pictures.h"

#include <gmock/gmock.h>

#include "tools/build_content/files.h"

namespace build_content {
namespace {

using testing::ElementsAre;

// A detail of 2 doubles the 8 by 4 view to 16 by 8 pixels and the border of 1 and 2 to 2 and 4.
// The pivot becomes a share of the size, with y counted from the bottom: 2 of 8 is 0.25, and 4 of
// 4 from the top is 0.
TEST(Pictures, DrawingTellsItsPivotAndBorder) {
    // The process id keeps test runs side by side from writing the same file.
    const fs::path file = fs::path(testing::TempDir()) / ("drawing_" + std::to_string(getpid()) + ".svg");
    WriteFile(file,
              "<svg viewBox=\"0 0 8 4\" data-border=\"1 2\" data-pivot=\"2 4\" data-detail=\"2\">"
              "<rect width=\"8\" height=\"2\" fill=\"#FF0000\" fill-opacity=\"0.5\"/></svg>");
    const Picture picture = DrawPicture(file);
    fs::remove(file);
    EXPECT_EQ(picture.width, 16);
    EXPECT_EQ(picture.height, 8);
    EXPECT_EQ(picture.pivot_x, 0.25f);
    EXPECT_EQ(picture.pivot_y, 0);
    EXPECT_THAT(picture.border, ElementsAre(4, 2, 4, 2));
    EXPECT_EQ(picture.pixels.front(), 0x80000080u); // multiplied by alpha, red in the lowest byte
    EXPECT_EQ(picture.pixels.back(), 0u);
}

TEST(Pictures, AtlasKeepsEachWithItsEdgeRepeated) {
    std::vector<Picture> pictures;
    for (std::uint32_t i = 1; i <= 40; ++i) {
        Picture& picture = pictures.emplace_back();
        picture.width = int(i * 31 % 300) + 1;
        picture.height = int(i * 57 % 500) + 1;
        // The top byte names the picture and the rest the pixel, so a pixel from a wrong picture
        // or place shows. At most 300 * 500 pixels fit well into 24 bits.
        for (std::uint32_t pixel = 0; pixel < std::uint32_t(picture.width * picture.height); ++pixel)
            picture.pixels.push_back(i << 24 | pixel);
    }
    // Pointers are taken only once the vector has stopped growing, since growth would move the
    // pictures.
    std::vector<const Picture*> pointers;
    for (const Picture& picture : pictures) pointers.push_back(&picture);
    const Atlas atlas = PackAtlas(pointers);
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        const Picture& picture = pictures[i];
        const auto& [page_number, left, bottom] = atlas.places[i];
        const Atlas::Page& page = atlas.pages[std::size_t(page_number)];
        const bool is_alone = std::ranges::count(atlas.places, page_number, &Atlas::Place::page) == 1;
        // Above 40000 pixels a picture has a page to itself, and up to that it must share one: the
        // first, 32 by 58, shares.
        EXPECT_EQ(is_alone, picture.width * picture.height > 200 * 200) << i;
        // Runs one pixel past each side; clamping then expects the nearest edge pixel there,
        // corners included.
        for (int y = -1; y <= picture.height; ++y)
            for (int x = -1; x <= picture.width; ++x) {
                const int row = picture.height - 1 - std::clamp(y, 0, picture.height - 1);
                const int column = std::clamp(x, 0, picture.width - 1);
                ASSERT_EQ(page.pixels.at(std::size_t((bottom + y) * page.width + left + x)),
                          picture.pixels[std::size_t(row * picture.width + column)])
                    << i;
            }
    }
}

} // namespace
} // namespace build_content
