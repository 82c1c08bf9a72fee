#include "engine/graphics/resources/picture_files.h"

#include <gtest/gtest.h>
#include <jpeglib.h>

namespace engine::graphics {
namespace {

// 16 x 16 pixels: red above, blue below.
std::string RedOverBlueJpeg() {
    jpeg_error_mgr errors;
    jpeg_compress_struct jpeg{.err = jpeg_std_error(&errors)};
    jpeg_create_compress(&jpeg);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&jpeg, &bytes, &size);
    jpeg.image_width = jpeg.image_height = 16;
    jpeg.input_components = 3;
    jpeg.in_color_space = JCS_RGB;
    jpeg_set_defaults(&jpeg);
    jpeg_start_compress(&jpeg, TRUE);
    for (int y = 0; y < 16; ++y) {
        JSAMPLE pixels[16 * 3]{};
        for (int x = 0; x < 16; ++x) pixels[x * 3 + (y < 8 ? 0 : 2)] = 255;
        JSAMPROW row = pixels;
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
    const std::string file(bytes, bytes + size);
    std::free(bytes);
    return file;
}

TEST(PictureFiles, AJpegIsReadWithItsLowestRowFirst) {
    const Image image = ReadPicture(RedOverBlueJpeg(), 16).value();
    ASSERT_EQ(image.pixels.size(), 16u * 16 * 4);
    EXPECT_GT(image.pixels[2], 200);
    EXPECT_EQ(image.pixels[3], 255);
    EXPECT_GT(image.pixels[15 * 16 * 4], 200);
}

TEST(PictureFiles, AJpegThatIsTooLargeOrCutOffIsNoPicture) {
    const std::string file = RedOverBlueJpeg();
    EXPECT_FALSE(ReadPicture(file, 15));
    for (std::size_t size = 0; size < file.size() - 2; ++size)
        EXPECT_FALSE(ReadPicture(file.substr(0, size), 16)) << size;
}

} // namespace
} // namespace engine::graphics
