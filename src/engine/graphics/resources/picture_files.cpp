#include "engine/graphics/resources/picture_files.h"

#include <csetjmp>
#include <cstdio>
// It needs <cstdio> before it.
#include <jpeglib.h>
#include <png.h>
#include <zlib.h>

namespace engine::graphics {
namespace {

std::span<const std::uint8_t> BytesOf(std::string_view file) {
    return {reinterpret_cast<const std::uint8_t*>(file.data()), file.size()};
}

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

// Gigabytes can be packed into a file of megabytes, and the PNG library would unpack them all.
class PngReader {
public:
    // Leaves out the chunks with packed comments and colour profiles, and a last one that is cut off.
    explicit PngReader(std::string_view file) : file_(file.substr(0, signature_size)) {
        for (file.remove_prefix(file_.size()); file.size() >= empty_chunk_size;) {
            const std::size_t length = png_get_uint_32(BytesOf(file).data());
            if (length > file.size() - empty_chunk_size) break;
            const std::string_view chunk = file.substr(0, empty_chunk_size + length), type = chunk.substr(4, 4);
            if (type != "zTXt" && type != "iTXt" && type != "iCCP") file_ += chunk;
            if (type == "IDAT") packed_pixels_ += chunk.substr(8, length);
            file.remove_prefix(chunk.size());
        }
    }

    std::optional<Image> Read(unsigned largest_side) const {
        png_image png{.version = PNG_IMAGE_VERSION};
        if (!png_image_begin_read_from_memory(&png, file_.data(), file_.size())) return {};
        png_image_free(&png);
        if (png.width > largest_side || png.height > largest_side) return {};
        // A pixel has 8 bytes at most. One more in each row leaves room for the bytes that name the filters.
        if (!DoPixelsUnpackInto((png.width + 1ul) * png.height * 8)) return {};
        return ReadPng(BytesOf(file_));
    }

private:
    // A chunk is its length, its type, its data and a checksum.
    static constexpr std::size_t signature_size = 8, empty_chunk_size = 12;

    bool DoPixelsUnpackInto(uLongf size) const {
        const auto room = std::make_unique_for_overwrite<Bytef[]>(size);
        return uncompress(room.get(), &size, BytesOf(packed_pixels_).data(), packed_pixels_.size()) == Z_OK;
    }

    std::string file_, packed_pixels_;
};

} // namespace

std::optional<Image> ReadPicture(std::string_view file, int largest_side) {
    if (!file.starts_with("\xFF\xD8")) return PngReader(file).Read(largest_side);
    Image image;
    return JpegReader().Read(BytesOf(file), largest_side, image) ? std::optional(std::move(image)) : std::nullopt;
}

} // namespace engine::graphics
