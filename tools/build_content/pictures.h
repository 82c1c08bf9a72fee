// Drawings become pictures, and pictures are packed side by side into atlases.
#pragma once

#include <array>
#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

namespace build_content {

struct Picture {
    int width = 0, height = 0;
    std::vector<std::uint32_t> pixels; // premultiplied, red in the lowest byte, top row first
    // Fractions of width and height, from the lower left corner.
    float pivot_x = 0.5f, pivot_y = 0.5f;
    // The borders left, bottom, right and top, in pixels. They are not stretched with the picture.
    std::array<float, 4> border{};
    // Pixels for each unit of the drawing.
    float detail = 1;
};

// Draws an SVG file. A drawing says about itself, as attributes of <svg>:
//   data-border="top right bottom left"  as in CSS, one to four numbers in units of the drawing
//   data-pivot="x y"                     a point of the drawing, its middle when missing
//   data-detail="0.5"                    pixels for each unit, 1 when missing
Picture DrawPicture(const std::filesystem::path& svg);
// The picture as the bytes of a PNG file.
std::string AsPng(const Picture& picture);

struct Atlas {
    struct Page {
        int width = 0, height = 0;
        std::vector<std::uint32_t> pixels; // lowest row first, as the graphics card wants them
    };
    // The lower left corner of a picture.
    struct Place {
        int page = 0, x = 0, y = 0;
    };
    std::vector<Page> pages;
    std::vector<Place> places;
};

// Packs pictures with two pixels between neighbours, into which the edges are repeated, so that a stretched picture
// does not show its neighbour. A large picture gets a page of its own, which takes no memory until it is seen.
Atlas PackAtlas(const std::vector<const Picture*>& pictures);

} // namespace build_content
