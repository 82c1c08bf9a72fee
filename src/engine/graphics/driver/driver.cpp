#include "engine/graphics/driver/driver.h"

#include <GLES3/gl3.h>

namespace engine::graphics::driver {

namespace {
int opened = 0;
bool is_open = false, has_blue_first = false;
} // namespace

int CurrentWindow() { return is_open ? opened : 0; }
void OpenedWindow() {
    ++opened, is_open = true;
    const auto* extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
    has_blue_first = extensions && std::strstr(extensions, "GL_EXT_texture_format_BGRA8888");
}
void ClosedWindow() { is_open = false; }
bool HasBlueFirst() { return has_blue_first; }
bool IsThere(const Thing& thing) { return thing.id && thing.window == CurrentWindow(); }

void DeleteTexture(Thing& thing) {
    if (IsThere(thing)) glDeleteTextures(1, &thing.id);
    thing = {};
}

void DeleteProgram(Thing& thing) {
    if (IsThere(thing)) glDeleteProgram(thing.id);
    thing = {};
}

} // namespace engine::graphics::driver
