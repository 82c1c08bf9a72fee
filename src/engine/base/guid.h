#pragma once

#include <string>
#include <string_view>

namespace engine {

// A random GUID, as 36 lower-case characters with hyphens.
std::string NewGuid();
// Whether `NewGuid` may have made the text.
bool IsGuid(std::string_view text);

} // namespace engine
