/*
 * Adds the component types of graphics to a type list, each with its name at the same place in the
 * second list.
 */
#pragma once

#include "engine/graphics/particles.h"

namespace engine::graphics {

inline void RegisterTypes(TypeList& types) {
    types.Add<Camera, SpriteRenderer, SpriteMask, MeshRenderer, TextRenderer, ParticleSystem, TrailRenderer>(
        "graphics",
        {"Camera", "SpriteRenderer", "SpriteMask", "MeshRenderer", "TextRenderer", "ParticleSystem", "TrailRenderer"});
}

} // namespace engine::graphics
