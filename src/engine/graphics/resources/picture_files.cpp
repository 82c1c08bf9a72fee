#include "engine/graphics/resources/picture_files.h"

#include <csetjmp>
#include <cstdio>
// It needs <cstdio> before it.
#include <jpeglib.h>
#include <png.h>

namespace engine::graphics {
namespace {

// The library reports a failure by a jump, so no function between `Read` and it may hold anything with a destructor.
class JpegReader {
public:
    JpegReader() {
        jpeg_.err = jpeg_std_error(&errors_);
        jpeg_.client_data = this;
        errors_.error_exit = Fail;
        // A negative level is damaged data, which the library would fill in with grey.
        errors_.emit_message = [](j_common_ptr jpeg, int level) {
            if (level < 0) Fail(jpeg);
        };
        progress_.progress_monitor = [](j_common_ptr jpeg) {
            if (Of(jpeg).jpeg_.input_scan_number > most_scans) Fail(jpeg);
        };
    }
    ~JpegReader() { jpeg_destroy_decompress(&jpeg_); }
    JpegReader(const JpegReader&) = delete;

    bool Read(std::span<const std::uint8_t> file, unsigned largest_side, Image& image) {
        if (setjmp(failure_)) return false;
        jpeg_create_decompress(&jpeg_);
        jpeg_.progress = &progress_;
        jpeg_mem_src(&jpeg_, file.data(), file.size());
        jpeg_read_header(&jpeg_, TRUE);
        if (jpeg_.image_width > largest_side || jpeg_.image_height > largest_side) return false;

        jpeg_.out_color_space = JCS_EXT_RGBA;
        jpeg_start_decompress(&jpeg_);
        image.width = int(jpeg_.output_width);
        image.height = int(jpeg_.output_height);
        const std::size_t row_size = std::size_t(image.width) * BytesPerPixel(image.format);
        image.pixels.resize(row_size * image.height);
        for (int row = image.height - 1; row >= 0; --row) {
            JSAMPROW pixels = &image.pixels[row * row_size];
            jpeg_read_scanlines(&jpeg_, &pixels, 1);
        }
        return true;
    }

private:
    // Each scan of a progressive file costs a pass over the whole picture, and a small file can hold thousands.
    static constexpr int most_scans = 100;

    static JpegReader& Of(j_common_ptr jpeg) { return *static_cast<JpegReader*>(jpeg->client_data); }
    static void Fail(j_common_ptr jpeg) { std::longjmp(Of(jpeg).failure_, 1); }

    jpeg_decompress_struct jpeg_{};
    jpeg_error_mgr errors_{};
    jpeg_progress_mgr progress_{};
    std::jmp_buf failure_;
};

bool IsPngWithin(std::span<const std::uint8_t> file, unsigned largest_side) {
    png_image png{.version = PNG_IMAGE_VERSION};
    if (!png_image_begin_read_from_memory(&png, file.data(), file.size())) return false;
    png_image_free(&png);
    return png.width <= largest_side && png.height <= largest_side;
}

} // namespace

std::optional<Image> ReadPicture(std::string_view file, int largest_side) {
    const std::span bytes(reinterpret_cast<const std::uint8_t*>(file.data()), file.size());
    if (!file.starts_with("\xFF\xD8")) return IsPngWithin(bytes, largest_side) ? ReadPng(bytes) : std::nullopt;
    Image image;
    return JpegReader().Read(bytes, largest_side, image) ? std::optional(std::move(image)) : std::nullopt;
}

} // namespace engine::graphics
