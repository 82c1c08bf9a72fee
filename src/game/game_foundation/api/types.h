#pragma once

#include "engine/base/type.h"

namespace game_foundation {

// What templates and data can name.
void RegisterTypes(engine::TypeList& types);

} // namespace game_foundation
