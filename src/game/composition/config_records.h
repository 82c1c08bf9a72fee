#pragma once

#include "engine/data/value.h"

namespace composition {

// The keys that each config may have, by its name, as `core::serialize::KnownKeys` gives them. The content build checks
// `content/configs/` against them.
engine::Dictionary KeysOfConfigs();

} // namespace composition
