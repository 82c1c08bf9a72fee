/*
 * Adds both collider shapes to a type list, without names.
 */
#include "engine/input/room.h"

#include "engine/input/colliders.h"

namespace engine::input {

void RegisterTypes(TypeList& types) { types.Add<BoxCollider, CircleCollider>(); }

} // namespace engine::input
