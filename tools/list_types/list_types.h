// Tells the content build what the program understands.
#pragma once

#include <string>

#include "engine/data/type.h"

namespace list_types {

// As JSON: {"room.Class": {"kind": "component", "fields": {...}, "operations": {...}}}. A field tells its form, and
// what fits: the names and numbers of an enumeration, or the types that it may refer to.
std::string ListTypes(const engine::TypeList& types);

} // namespace list_types
