// Texts of values and paths.
#pragma once

#include "engine/base/value.h"

namespace core::app {

// Empty for null, "True" and "False" for flags; lists and dictionaries as JSON, other objects by what they are.
std::string ToText(const engine::Value& value);
// A type's name without the rooms that it stands in.
std::string SimpleNameOf(const std::type_info& type);

} // namespace core::app
