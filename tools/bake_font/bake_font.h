// Makes a font that the game can draw out of font files.
#pragma once

#include <string>

#include "engine/graphics/resources/font_file.h"

namespace bake_font {

struct Recipe {
    // The first one that has a letter gives it. The first one's lines and capitals count for all.
    std::vector<std::filesystem::path> fonts;
    std::u32string characters; // what texts may hold; ligatures and accented forms of them come by themselves
    int em_pixels = 64;
};

// The path of an installed font, by the name of its file. Throws std::runtime_error when it is not installed.
std::filesystem::path FindFont(const std::string& file_name);

// The same bytes for the same recipe. Throws std::runtime_error when a font cannot be read.
engine::graphics::BakedFont Bake(const Recipe&);

} // namespace bake_font
