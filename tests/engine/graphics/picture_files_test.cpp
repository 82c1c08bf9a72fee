/*
 * Feeds ReadPicture with JPEG and PNG files made in memory, both good ones and ones that are cut
 * off, too large or built to unpack into far more than their pixels need. The PNG tests start from
 * a file of one pixel and exchange or insert chunks, which PackedChunk completes with a length and
 * a checksum.
 */
#include "engine/graphics/resources/picture_files.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <zlib.h>

#include "tests/engine/graphics/jpeg_file.h"

namespace engine::graphics {
namespace {

TEST(PictureFiles, AJpegIsReadWithItsLowestRowFirst) {
    const Image image = ReadPicture(RedOverBlueJpeg(), 16).value();
    ASSERT_EQ(image.pixels.size(), 16u * 16 * 4);
    // Pixels are four bytes each, so byte 2 is the blue of the lowest row and byte 960 the red of
    // the highest. JPEG loses a little, hence 200 and not 255.
    EXPECT_GT(image.pixels[2], 200);
    EXPECT_EQ(image.pixels[3], 255);
    EXPECT_GT(image.pixels[15 * 16 * 4], 200);
}

TEST(PictureFiles, AJpegThatIsTooLargeOrCutOffIsNoPicture) {
    const std::string file = RedOverBlueJpeg();
    EXPECT_FALSE(ReadPicture(file, 15));
    // A JPEG closes with a marker of two bytes, and every length tried here lacks at least one
    // byte more than that.
    for (std::size_t size = 0; size < file.size() - 2; ++size)
        EXPECT_FALSE(ReadPicture(file.substr(0, size), 16)) << size;
}

TEST(PictureFiles, AProgressiveJpegIsReadUnlessItsScansAreEndless) {
    std::vector<jpeg_scan_info> scans{{.comps_in_scan = 3, .component_index = {0, 1, 2}}};
    for (int component = 0; component < 3; ++component) {
        // Each component adds 63 scans to the first one. The file is read with 64 scans and
        // refused with 127 and 190.
        for (int coefficient = 1; coefficient < 64; ++coefficient)
            scans.push_back({.comps_in_scan = 1, .component_index = {component}, .Ss = coefficient, .Se = coefficient});
        EXPECT_EQ(ReadPicture(RedOverBlueJpeg(scans), 16).has_value(), component == 0) << scans.size();
    }
}

std::string BigEndian(std::size_t number) {
    return {char(number >> 24), char(number >> 16), char(number >> 8), char(number)};
}

// A PNG chunk of 7 KB that unpacks to 7 MB.
std::string PackedChunk(const std::string& beginning, Bytef filling) {
    // The beginning holds the four letters of the chunk's type and any data that stays unpacked. A
    // PNG length leaves out the type, hence the 4 taken off below, while the checksum covers it.
    const std::vector<Bytef> data(7'000'000, filling);
    std::vector<Bytef> packed(1 << 16);
    uLongf size = packed.size();
    compress(packed.data(), &size, data.data(), data.size());
    const std::string chunk = beginning + std::string(packed.begin(), packed.begin() + size);
    return BigEndian(chunk.size() - 4) + chunk +
           BigEndian(crc32(0, reinterpret_cast<const Bytef*>(chunk.data()), chunk.size()));
}

long PeakMegabytes() {
    rusage usage;
    getrusage(RUSAGE_SELF, &usage);
    // Linux counts this in kilobytes. The peak never falls, so a difference shows only growth
    // beyond what was used before.
    return usage.ru_maxrss / 1024;
}

std::string PngOfOnePixel() {
    const auto png = WritePng({.width = 1, .height = 1, .pixels = {10, 20, 30, 255}});
    return {png.begin(), png.end()};
}

TEST(PictureFiles, APngWithMoreDataThanPixelsIsNoPicture) {
    std::string file = PngOfOnePixel();
    // A chunk begins with its length, four bytes before its type.
    const std::size_t data = file.find("IDAT") - 4, end = file.find("IEND") - 4;
    EXPECT_FALSE(ReadPicture(file.replace(data, end - data, PackedChunk("IDAT", 0)), 16));
}

TEST(PictureFiles, ThePackedCommentsOfAPngTakeNoMemory) {
    std::string file = PngOfOnePixel();
    // The length is given because the text contains zeros: 4 letters of type, 7 of keyword, its
    // closing zero and the zero for the packing method.
    const std::string comment = PackedChunk({"zTXtComment\0\0", 13}, 'a');
    constexpr int end_of_header = 33;
    // Unpacked, the 70 comments would take 490 MB, far above the 50 MB allowed below.
    for (int copies = 0; copies < 70; ++copies) file.insert(end_of_header, comment);

    const long before = PeakMegabytes();
    EXPECT_EQ(ReadPicture(file, 16).value().pixels, (std::vector<std::uint8_t>{10, 20, 30, 255}));
    EXPECT_LT(PeakMegabytes() - before, 50);
}

} // namespace
} // namespace engine::graphics
