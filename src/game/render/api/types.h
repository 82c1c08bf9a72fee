#pragma once

#include "engine/base/type.h"

namespace render {

// What templates and data can name.
void RegisterTypes(engine::TypeList& types);

} // namespace render
