/*
 * Registers the ScriptablePool asset together with the concrete strategies and conditions, which
 * its schemes hold only through pointers to base classes.
 */
#include "library/ui_framework/pool/room.h"

#include "library/ui_framework/pool/conditions.h"

namespace ui_framework::pool {

void RegisterTypes(engine::TypeList& types) {
    types.Add<ScriptablePool>();
    types.Add<MoveToPoolStrategy, DisableObjectStrategy, DisableCanvasStrategy>();
    types.Add<LayerCondition, NamePrefixCondition, TagCondition, HasParticleSystemInChildren, BundleCondition>();
}

} // namespace ui_framework::pool
