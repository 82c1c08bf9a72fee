// What data may name of this room.
#pragma once

#include "library/ui_framework/pool/pool_scheme.h"

namespace ui_framework::pool {

inline void RegisterTypes(engine::TypeList& types) {
    types.Add<MoveToPoolStrategy, DisableObjectStrategy, DisableCanvasStrategy>(
        "pool", {"MoveToPoolStrategy", "DisableObjectStrategy", "DisableCanvasStrategy"});
}

} // namespace ui_framework::pool
