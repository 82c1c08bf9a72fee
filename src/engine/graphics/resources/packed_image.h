// A picture in colour, packed so that it unpacks about as fast as memory is copied: equal neighbours are counted, and
// so are pixels that repeat the row above.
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

    // False when the bytes are damaged: they don't fill the picture exactly.
    bool IsWhole() const;
    // Hands out a whole picture some rows at a time, in their order, so that it never takes its full size in memory.
    void Unpack(const std::function<void(int first_row, std::span<const std::uint32_t> rows)>& take) const;
};

} // namespace engine::graphics
