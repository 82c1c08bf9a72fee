/*
 * Asks GL for the driver's name, version and limits and gathers them in one struct. GL can answer
 * only with a current context, so a screen without a painter gets the defaults.
 */
#include "engine/graphics/graphics_device.h"

#include <GLES3/gl3.h>

#include "engine/graphics/screen.h"

namespace engine::graphics {

static int Number(GLenum name) {
    GLint number = 0;
    glGetIntegerv(name, &number);
    return number;
}

GraphicsDevice GraphicsDeviceOf(const Screen& screen) {
    if (!screen.GetPainter()) return {};
    const auto* const name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    // Version 3.1 becomes 31, the first with compute shaders.
    const int level = Number(GL_MAJOR_VERSION) * 10 + Number(GL_MINOR_VERSION);
    return {.name = name ? name : "",
            .interface = GraphicsInterface::OpenGLES3,
            .shader_level = level,
            .render_targets = Number(GL_MAX_DRAW_BUFFERS),
            .has_array_textures = true,
            .has_compute_shaders = level >= 31,
            .has_instancing = true};
}

} // namespace engine::graphics
