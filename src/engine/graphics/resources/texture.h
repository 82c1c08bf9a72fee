// Textures, which the GPU draws, and images in memory.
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

// An image in memory. Its lowest row comes first, and its colours are multiplied by alpha.
struct Image {
    int width = 0, height = 0;
    PixelFormat format = PixelFormat::Color;
    std::vector<std::uint8_t> pixels;
};

std::vector<std::uint8_t> WritePng(const Image& image);
// None when the bytes are no PNG, or one that is larger than any screen needs.
std::optional<Image> ReadPng(std::span<const std::uint8_t> bytes);

// A texture is uploaded to the GPU when it is first drawn, so it can be created before there is a window.
class Texture final : public Asset {
public:
    explicit Texture(Image image, std::string name = {});
    // A compressed image, which takes the memory of its pixels only on the GPU. Throws `FormatError` when it is
    // damaged.
    explicit Texture(PackedImage image);
    ~Texture() override;

    int Width() const { return image_.width; }
    int Height() const { return image_.height; }

    // A single white pixel, for drawing plain colours.
    static const std::shared_ptr<Texture>& White();

protected:
    void Empty() override;

private:
    friend class Painter;
    // One of these holds the pixels for as long as the texture lives, as the GPU loses them with the window. Both are
    // empty for a `RenderTarget`.
    Image image_;
    PackedImage packed_;
    mutable driver::Thing on_card_;
};

} // namespace engine::graphics
