#include "engine/graphics/driver.h"

#include <GLES3/gl3.h>

namespace engine::graphics::driver {

namespace {
int opened = 0;
bool is_open = false;
} // namespace

int CurrentWindow() { return is_open ? opened : 0; }
void OpenedWindow() { ++opened, is_open = true; }
void ClosedWindow() { is_open = false; }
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
