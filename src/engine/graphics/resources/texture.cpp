/*
 * Converts images between PNG bytes and memory, and keeps a texture's pixels. PNG stores plain
 * colours with the top row first, while an Image holds colours multiplied by alpha with the lowest
 * row first, so WritePng and ReadPng each undo the other's change. A Texture holds either a plain
 * Image or a PackedImage, and its destructor and Empty both give up the copy on the GPU.
 */
#include "engine/graphics/resources/texture.h"

#include <png.h>

#include "engine/base/errors.h"

namespace engine::graphics {

namespace {

constexpr int largest_side = 8192;

png_uint_32 PngFormat(PixelFormat format) {
    return format == PixelFormat::Color  ? PNG_FORMAT_RGBA
           : format == PixelFormat::Grey ? PNG_FORMAT_GRAY
                                         : PNG_FORMAT_GA;
}

// Opaque pixels are skipped because both conversions leave them as they are. Alpha itself is never
// changed.
void ForEachColor(Image& image, auto&& change) {
    if (image.format != PixelFormat::Color) return;
    for (size_t i = 0; i + 3 < image.pixels.size(); i += 4) {
        const int alpha = image.pixels[i + 3];
        if (alpha < 255)
            for (size_t part = i; part < i + 3; ++part)
                image.pixels[part] = std::uint8_t(change(image.pixels[part], alpha));
    }
}

} // namespace

std::vector<std::uint8_t> WritePng(const Image& image) {
    Image plain = image;
    // Divides by alpha with rounding, on a copy: 100 at alpha 128 becomes 199, which ReadPng turns
    // back into 100.
    ForEachColor(plain,
                 [](int part, int alpha) { return alpha ? std::min(255, (part * 255 + alpha / 2) / alpha) : 0; });
    png_image png{.version = PNG_IMAGE_VERSION};
    png.width = static_cast<png_uint_32>(image.width);
    png.height = static_cast<png_uint_32>(image.height);
    png.format = PngFormat(image.format);
    png.flags = PNG_IMAGE_FLAG_FAST;
    // A negative row stride makes libpng take the last row in memory as the top one.
    const int upwards = -image.width * BytesPerPixel(image.format);
    std::vector<std::uint8_t> bytes(PNG_IMAGE_PNG_SIZE_MAX(png));
    png_alloc_size_t size = bytes.size();
    // A failed write gives an empty result.
    if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, plain.pixels.data(), upwards, nullptr)) size = 0;
    bytes.resize(size);
    return bytes;
}

std::optional<Image> ReadPng(std::span<const std::uint8_t> bytes) {
    png_image png{.version = PNG_IMAGE_VERSION};
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return {};
    // Checked before the pixels are allocated. Leaving before the finishing call means freeing
    // libpng's state here.
    if (png.width > largest_side || png.height > largest_side) {
        png_image_free(&png);
        return {};
    }
    png.format = PNG_FORMAT_RGBA;
    Image image{int(png.width), int(png.height)};
    image.pixels.resize(PNG_IMAGE_SIZE(png));
    if (!png_image_finish_read(&png, nullptr, image.pixels.data(), -image.width * 4, nullptr)) return {};
    ForEachColor(image, [](int part, int alpha) { return (part * alpha + 127) / 255; });
    return image;
}

Texture::Texture(Image image, std::string name) : image_(std::move(image)) { this->name = std::move(name); }

// image_ gets only the size, for Width and Height; it is declared before packed_, so it is read
// before the move.
Texture::Texture(PackedImage image) : image_{image.width, image.height}, packed_(std::move(image)) {
    if (!packed_.IsWhole()) throw FormatError("the pixels are damaged");
}

Texture::~Texture() { driver::DeleteTexture(on_card_); }

void Texture::Empty() {
    // Assigning nothing to them would keep their memory.
    std::exchange(image_.pixels, {});
    std::exchange(packed_, {});
    driver::DeleteTexture(on_card_);
}

const std::shared_ptr<Texture>& Texture::White() {
    static const auto white = std::make_shared<Texture>(Image{1, 1, PixelFormat::Color, {255, 255, 255, 255}}, "white");
    return white;
}

} // namespace engine::graphics
