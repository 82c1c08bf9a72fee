// Bakes font files into one font that the game can draw.
#pragma once

#include <string>

#include "engine/graphics/resources/font_file.h"

namespace bake_font {

struct Recipe {
    // Each letter comes from the first font that has it. The height of lines and capitals is that of the first font.
    std::vector<std::filesystem::path> fonts;
    std::u32string characters; // what texts may hold; ligatures and accented forms of them come by themselves
    int em_pixels = 64;
};

// The path of an installed font, by the name of its file. Throws std::runtime_error when it is not installed.
std::filesystem::path FindFont(const std::string& file_name);

// Gives the same font for the same recipe. Throws std::runtime_error when a font cannot be read.
engine::graphics::BakedFont Bake(const Recipe&);

} // namespace bake_font
