/*
 * Encodes a small picture in memory with libjpeg, so that tests get a JPEG whose pixels they know.
 * A caller may hand over a scan script, which splits the same pixels into other scans.
 */
#pragma once

#include <cstdio>
#include <string>
#include <vector>
// It needs <cstdio> before it.
#include <jpeglib.h>

namespace engine::graphics {

// 16 x 16 pixels: red above, blue below.
inline std::string RedOverBlueJpeg(const std::vector<jpeg_scan_info>& scans = {}) {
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
    // libjpeg keeps only this pointer, so the scans must live until compression ends.
    // jpeg_set_defaults clears it and therefore has to come first.
    if (!scans.empty()) jpeg.scan_info = scans.data();
    jpeg.num_scans = int(scans.size());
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
    // jpeg_mem_dest allocated the buffer, and jpeg_destroy_compress leaves it to the caller.
    std::free(bytes);
    return file;
}

} // namespace engine::graphics
