// Bytes as text, in the standard alphabet: padded with "=", without line breaks.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

std::string ToBase64(std::string_view bytes);
// None for a text that is no Base64.
std::optional<std::string> FromBase64(std::string_view text);

} // namespace engine
