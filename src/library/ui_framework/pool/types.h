// What data may name of this room.
#pragma once

#include "library/ui_framework/pool/conditions.h"

namespace ui_framework::pool {

// The names in each list stand in the same order as the types in the angle brackets. Whoever adds,
// removes or moves a type must make the same change in the list beside it.
inline void RegisterTypes(engine::TypeList& types) {
    types.Add<ScriptablePool>("pool", {"ScriptablePool"});
    types.Add<MoveToPoolStrategy, DisableObjectStrategy, DisableCanvasStrategy>(
        "pool", {"MoveToPoolStrategy", "DisableObjectStrategy", "DisableCanvasStrategy"});
    types.Add<LayerCondition, NamePrefixCondition, TagCondition, HasParticleSystemInChildren, BundleCondition>(
        "pool",
        {"LayerCondition", "NamePrefixCondition", "TagCondition", "HasParticleSystemInChildren", "BundleCondition"});
}

} // namespace ui_framework::pool
