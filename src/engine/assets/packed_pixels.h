// Pixels packed so that they unpack about as fast as memory is copied: equal neighbours are counted, and so are pixels
// that repeat the row above.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine::assets {

std::string PackPixels(std::span<const std::uint32_t> pixels, int width);

// False when the bytes are damaged: they don't fill the picture exactly.
bool UnpackPixels(std::string_view packed, int width, std::span<std::uint32_t> pixels);

} // namespace engine::assets
