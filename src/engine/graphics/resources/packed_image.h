// A compressed colour picture, which unpacks about as fast as memory is copied. Runs of equal pixels, and of pixels
// that repeat the row above, are stored as a count.
#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <string>

namespace engine::graphics {

struct PackedImage {
    int width = 0, height = 0;
    std::string bytes;

    static PackedImage Of(std::span<const std::uint32_t> pixels, int width);

    // Whether the bytes fill the picture exactly. They don't when they are damaged.
    bool IsWhole() const;
    // Unpacks a picture that `IsWhole`. `take` gets a few rows at a time, in their order, so that the whole picture is
    // never in memory.
    void Unpack(const std::function<void(int first_row, std::span<const std::uint32_t> rows)>& take) const;
};

} // namespace engine::graphics
