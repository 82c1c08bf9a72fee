// An object of the graphics driver, such as a texture, by its OpenGL name. It is lost when its window closes.
#pragma once

namespace engine::graphics::driver {

struct Thing {
    unsigned id = 0;
    int window = 0;
};

// Counts the windows that were opened; 0 while there is none.
int CurrentWindow();
void OpenedWindow();
void ClosedWindow();
bool IsThere(const Thing&);

// Whether textures may keep blue before green and red.
bool HasBlueFirst();

void DeleteTexture(Thing&);
void DeleteProgram(Thing&);

} // namespace engine::graphics::driver
