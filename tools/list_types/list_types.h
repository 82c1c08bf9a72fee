// Tells the content build what the program understands.
#pragma once

#include <string>

#include "engine/data/type.h"

namespace list_types {

// Lists the types as JSON: {"room.Class": {"kind": "component", "fields": {...}, "operations": {...}}}. Each field has
// its form, and the values that fit: the names and numbers of an enumeration, or the types to which it may refer. They
// stand under "types", and under "configs" what each config may hold: see `core::serialize::KnownKeys`.
std::string ListTypes(const engine::TypeList& types, engine::Dictionary configs);

} // namespace list_types
