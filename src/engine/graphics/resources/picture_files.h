// Picture files that come from outside, and may be anything.
#pragma once

#include <string_view>

#include "engine/graphics/resources/texture.h"

namespace engine::graphics {

// A PNG or a JPEG. None for anything else, for a damaged file, and for a picture that is wider or higher than
// `largest_side`: that is found out before its memory is taken. From any thread.
std::optional<Image> ReadPicture(std::string_view file, int largest_side);

} // namespace engine::graphics
