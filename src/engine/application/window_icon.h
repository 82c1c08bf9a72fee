// The picture by which the desktop shows the program's window.
#pragma once

#include "engine/assets/assets.h"
#include "engine/graphics/resources/texture.h"

struct SDL_Window;

namespace engine::application {

// The resource "WindowIcon"; none when it is missing or no PNG file.
std::optional<graphics::Image> ReadWindowIcon(assets::Assets& assets);
void SetWindowIcon(SDL_Window& window, const graphics::Image& icon);

} // namespace engine::application
