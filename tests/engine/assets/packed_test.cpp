#include "engine/assets/packed.h"

#include <gmock/gmock.h>

#include "engine/assets/packed_pixels.h"
#include "engine/base/errors.h"

namespace engine::assets {
namespace {

TEST(Packed, EveryKindOfValueComesBack) {
    const Value value = Dictionary{{"flag", true},
                                   {"numbers", List{1, std::int64_t(1) << 40, 3u, ~std::uint64_t(0), 0.1f, 0.1}},
                                   {"text", "Grün"},
                                   {"nothing", nullptr},
                                   {"inside", Dictionary{{"", List()}}}};
    Packer out;
    out.AddValue(value);
    Unpacker in(out.bytes);
    EXPECT_EQ(in.TakeValue(), value);
    EXPECT_TRUE(in.IsAtEnd());

    for (std::size_t length = 0; length < out.bytes.size(); ++length)
        EXPECT_THROW(Unpacker(std::string_view(out.bytes).substr(0, length)).TakeValue(), FormatError) << length;
}

TEST(Packed, DamagedValuesAreRefused) {
    Packer deep;
    for (int i = 0; i < 100000; ++i) {
        deep.Add(std::uint8_t(ValueKind::List));
        deep.Add(std::uint32_t(1));
    }
    EXPECT_THROW(Unpacker(deep.bytes).TakeValue(), FormatError);
    Packer long_list;
    long_list.Add(std::uint8_t(ValueKind::List));
    long_list.Add(std::uint32_t(0xffffffff));
    EXPECT_THROW(Unpacker(long_list.bytes).TakeValue(), FormatError);
}

TEST(PackedPixels, PicturesComeBack) {
    constexpr int width = 7;
    std::vector<std::uint32_t> pixels;
    for (int row = 0; row < 9; ++row)
        for (std::uint32_t x = 0; x < width; ++x) pixels.push_back(row < 3 ? 5 : row < 6 ? x : x * std::uint32_t(row));
    const std::string packed = PackPixels(pixels, width);
    EXPECT_LT(packed.size(), pixels.size() * 4);
    std::vector<std::uint32_t> unpacked(pixels.size());
    EXPECT_TRUE(UnpackPixels(packed, width, unpacked));
    EXPECT_EQ(unpacked, pixels);

    // Damaged, it may give another picture, but never touches other memory.
    EXPECT_FALSE(UnpackPixels(packed.substr(0, packed.size() - 4), width, unpacked));
    EXPECT_FALSE(UnpackPixels(packed, width, std::span(unpacked).first(20)));
    for (std::size_t i = 0; i < packed.size(); ++i) {
        std::string damaged = packed;
        damaged[i] = char(damaged[i] ^ 0x7f);
        UnpackPixels(damaged, width, unpacked);
    }
}

} // namespace
} // namespace engine::assets
