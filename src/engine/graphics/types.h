#pragma once

#include "engine/graphics/renderer.h"

namespace engine::graphics {

inline void RegisterTypes(TypeList& types) {
    types.Add<Camera, SpriteRenderer, SpriteMask, MeshRenderer, TextRenderer>(
        "graphics", {"Camera", "SpriteRenderer", "SpriteMask", "MeshRenderer", "TextRenderer"});
}

} // namespace engine::graphics
