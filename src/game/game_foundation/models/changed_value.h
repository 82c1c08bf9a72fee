#pragma once

#include "engine/data/value.h"

namespace game_foundation::models {

// The values before and after a change. Only the owner of the value knows their type.
struct ChangedValue {
    engine::Value old_value, new_value;
};

} // namespace game_foundation::models
