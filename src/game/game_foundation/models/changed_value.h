#pragma once

#include "engine/data/value.h"

namespace game_foundation::models {

// One change of something whose type only its owner knows.
struct ChangedValue {
    engine::Value old_value, new_value;
};

} // namespace game_foundation::models
