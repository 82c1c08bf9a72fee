// Picture files that come from outside, and may be anything.
#pragma once

#include <string_view>

#include "engine/graphics/resources/texture.h"

namespace engine::graphics {

// Reads a PNG or JPEG file. None for any other or damaged file, and for a picture that is wider or higher than
// `largest_side`, which is checked before any memory is reserved. Can be called on any thread.
std::optional<Image> ReadPicture(std::string_view file, int largest_side);

} // namespace engine::graphics
