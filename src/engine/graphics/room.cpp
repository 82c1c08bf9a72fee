/*
 * Adds the camera, renderer, mask, particle and trail types to the caller's list.
 */
#include "engine/graphics/room.h"

#include "engine/graphics/particles.h"

namespace engine::graphics {

void RegisterTypes(TypeList& types) {
    types.Add<Camera, SpriteRenderer, SpriteMask, MeshRenderer, TextRenderer, ParticleSystem, TrailRenderer>();
}

} // namespace engine::graphics
