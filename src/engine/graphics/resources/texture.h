// Pictures on the graphics card, and pictures in memory.
#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/data/asset.h"
#include "engine/graphics/driver/driver.h"
#include "engine/graphics/resources/packed_image.h"

namespace engine::graphics {

enum class PixelFormat { Grey, TwoChannels, Color };
constexpr int BytesPerPixel(PixelFormat format) {
    return format == PixelFormat::Color ? 4 : format == PixelFormat::TwoChannels ? 2 : 1;
}

// The lowest row comes first. Colours are multiplied by alpha.
struct Image {
    int width = 0, height = 0;
    PixelFormat format = PixelFormat::Color;
    std::vector<std::uint8_t> pixels;
};

std::vector<std::uint8_t> WritePng(const Image& image);
// Nothing when the bytes are no picture, or one larger than any screen needs.
std::optional<Image> ReadPng(std::span<const std::uint8_t> bytes);

// Reaches the graphics card when it is first drawn, so that one can be made without a window.
class Texture final : public Asset {
public:
    explicit Texture(Image image, std::string name = {});
    // Takes the memory of its pixels only on the card. Throws `FormatError` when it is not whole.
    explicit Texture(PackedImage image);
    ~Texture() override;

    int Width() const { return image_.width; }
    int Height() const { return image_.height; }

    // One white pixel: for whatever is plain.
    static const std::shared_ptr<Texture>& White();

protected:
    void Empty() override;

private:
    friend class Painter;
    // One of them has the pixels, and keeps them: the card forgets them when the window goes. A target has none.
    Image image_;
    PackedImage packed_;
    mutable driver::Thing on_card_;
};

} // namespace engine::graphics
