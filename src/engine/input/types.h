/*
 * Adds both collider shapes to a type list, with their names in the same order.
 */
#pragma once

#include "engine/input/colliders.h"

namespace engine::input {

inline void RegisterTypes(TypeList& types) {
    types.Add<BoxCollider, CircleCollider>("input", {"BoxCollider", "CircleCollider"});
}

} // namespace engine::input
