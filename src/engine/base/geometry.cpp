/*
 * Reads a colour from "#" and six hexadecimal digits, plus two for alpha if given: "80" makes 128
 * / 255. One unreadable part refuses the whole.
 */
#include "engine/base/geometry.h"

#include "engine/base/numbers.h"

namespace engine {

std::optional<Color> Color::Parse(std::string_view text) {
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return std::nullopt;
    const auto rgb = ParseHexadecimal(text.substr(1, 6));
    const auto alpha = text.size() == 9 ? ParseHexadecimal(text.substr(7)) : 255;
    return rgb && alpha ? std::optional(Hex(*rgb).WithAlpha(float(*alpha) / 255)) : std::nullopt;
}

} // namespace engine
