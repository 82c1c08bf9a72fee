/*
 * Adds SceneObject to a type list, together with its names.
 */
#pragma once

#include "engine/scene/scene_object.h"

namespace engine::scene {

inline void RegisterTypes(TypeList& types) { types.Add<SceneObject>("scene", {"SceneObject"}); }

} // namespace engine::scene
