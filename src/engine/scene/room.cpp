/*
 * Adds the scene object's type to the caller's type list.
 */
#include "engine/scene/room.h"

#include "engine/scene/scene_object.h"

namespace engine::scene {

void RegisterTypes(TypeList& types) { types.Add<SceneObject>(); }

} // namespace engine::scene
