// What the graphics driver tells of itself and of the GPU.
#pragma once

#include "engine/base/enumeration.h"

namespace engine::graphics {

class Screen;

NAMED_ENUM(GraphicsInterface, int, Null, OpenGLES3)

struct GraphicsDevice {
    std::string name;
    GraphicsInterface interface = GraphicsInterface::Null;
    // 0 where the driver does not tell, which none of this interface does.
    int memory_in_megabytes = 0;
    // The version of the shading language: 32 for 3.2.
    int shader_level = 0;
    int render_targets = 0;
    bool has_array_textures = false, has_compute_shaders = false, has_instancing = false;
};

// Without a window all features are missing.
GraphicsDevice GraphicsDeviceOf(const Screen& screen);

} // namespace engine::graphics
