/*
 * Packs a picture of 75 rows, unpacks it again and compares the two, then does the same with
 * damaged copies. Pixels supplies the picture, and Unpacked joins the stretches that the image
 * hands to its callback.
 */
#include "engine/graphics/resources/packed_image.h"

#include <gmock/gmock.h>

namespace engine::graphics {
namespace {

constexpr int width = 7;

// Plain rows, equal rows and rows without order, in stretches that reach across what is unpacked at a time.
std::vector<std::uint32_t> Pixels() {
    std::vector<std::uint32_t> pixels;
    // Rows 0 to 19 hold only 5, rows 20 to 39 all count from 0 to 6, and later rows differ: row 41
    // is 0, 41, 82 and so on to 246.
    for (std::uint32_t row = 0; row < 75; ++row)
        for (std::uint32_t x = 0; x < width; ++x) pixels.push_back(row < 20 ? 5 : row < 40 ? x : x * row);
    return pixels;
}

std::vector<std::uint32_t> Unpacked(const PackedImage& image) {
    std::vector<std::uint32_t> pixels;
    image.Unpack([&](int first_row, std::span<const std::uint32_t> rows) {
        // Stretches must come in order and without gaps: one that begins at row 10 is right only
        // after 70 pixels.
        EXPECT_EQ(std::size_t(first_row * width), pixels.size());
        pixels.insert(pixels.end(), rows.begin(), rows.end());
    });
    return pixels;
}

TEST(PackedImage, APictureIsUnpackedAsItWasPacked) {
    const auto image = PackedImage::Of(Pixels(), width);
    // 525 pixels take 2100 bytes plain, so fewer than 1050 are allowed.
    EXPECT_LT(image.bytes.size(), Pixels().size() * 2);
    EXPECT_TRUE(image.IsWhole());
    EXPECT_EQ(Unpacked(image), Pixels());
}

TEST(PackedImage, DamageIsNoticedOrGivesAnotherPictureOfTheSameSize) {
    const auto image = PackedImage::Of(Pixels(), width);
    EXPECT_FALSE((PackedImage{width, image.height, image.bytes.substr(0, image.bytes.size() - 4)}.IsWhole()));
    EXPECT_FALSE((PackedImage{width, image.height - 1, image.bytes}.IsWhole()));
    for (std::size_t i = 0; i < image.bytes.size(); ++i) {
        PackedImage damaged = image;
        damaged.bytes[i] ^= 0x7f;
        if (damaged.IsWhole()) EXPECT_EQ(Unpacked(damaged).size(), Pixels().size());
    }
}

} // namespace
} // namespace engine::graphics
