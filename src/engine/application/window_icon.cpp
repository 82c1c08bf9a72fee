#include "engine/application/window_icon.h"

#include <SDL.h>

namespace engine::application {

std::optional<graphics::Image> ReadWindowIcon(assets::Assets& assets) {
    const auto file = assets.Resource<assets::TextAsset>("WindowIcon");
    if (!file) return {};
    return graphics::ReadPng({reinterpret_cast<const std::uint8_t*>(file->text.data()), file->text.size()});
}

void SetWindowIcon(SDL_Window& window, const graphics::Image& icon) {
    // SDL wants the top row first, and colours that are not multiplied by alpha.
    std::vector<std::uint8_t> pixels;
    for (int y = icon.height - 1; y >= 0; --y)
        for (int x = 0; x < icon.width; ++x) {
            const std::uint8_t* const pixel = &icon.pixels[std::size_t(y * icon.width + x) * 4];
            const std::uint8_t alpha = pixel[3];
            for (int channel = 0; channel < 3; ++channel) pixels.push_back(alpha ? pixel[channel] * 255 / alpha : 0);
            pixels.push_back(alpha);
        }
    SDL_Surface* const surface = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), icon.width, icon.height, 32,
                                                                    icon.width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(&window, surface);
    SDL_FreeSurface(surface);
}

} // namespace engine::application
