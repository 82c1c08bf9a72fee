/*
 * Adds the placement components to the engine's list of types, including the watcher that the
 * position constraint puts on its source.
 */
#include "game/window_layer/placement/room.h"

#include "game/window_layer/placement/auto_fill_scale.h"
#include "game/window_layer/placement/position_constraint.h"
#include "game/window_layer/placement/visibility.h"

namespace window_layer::placement {

void RegisterTypes(engine::TypeList& types) {
    types.Add<UiPositionConstraint, UiPositionTarget, AutoFillScaleComponent, ObjectVisibilityHandler>();
}

} // namespace window_layer::placement
