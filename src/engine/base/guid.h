#pragma once

#include <string>

namespace engine {

// A random GUID, as 36 lower-case characters with hyphens.
std::string NewGuid();

} // namespace engine
