// Fonts as the content build bakes them: letters as distance fields in one picture, and what shaping needs.
#pragma once

#include "engine/graphics/resources/texture.h"

namespace engine::graphics {

// A letter of a baked font. Its lengths are fractions of an em.
struct BakedGlyph {
    std::uint16_t x = 0, y = 0, width = 0, height = 0; // its pixels in the picture, with the falling off around it
    float left = 0, bottom = 0;                        // from the pen to that box
    float ink_left = 0, ink_right = 0;                 // from the pen to what is black
};

// One of the fonts in a baked font. The later ones provide letters that the earlier ones lack.
struct BakedFace {
    std::vector<std::uint8_t> tables; // a font file without outlines
    std::vector<BakedGlyph> glyphs;   // by glyph number
};

struct BakedFont {
    std::vector<BakedFace> faces;
    Image distances;        // grey: 128 at the edge, more inside
    float em_pixels = 64;   // pixels of an em in the picture
    float reach_pixels = 8; // from the edge to where the distance ends, at 0 and 255
    float line_height = 1.25f, capital_height = 0.7f;
};

std::vector<std::uint8_t> WriteFont(const BakedFont& font);
// None when the bytes are damaged, or no baked font.
std::optional<BakedFont> ReadFont(std::span<const std::uint8_t> bytes);

} // namespace engine::graphics
