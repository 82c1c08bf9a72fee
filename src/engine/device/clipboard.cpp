/*
 * Puts text on the system's clipboard through SDL, which reports success as 0.
 */
#include "engine/device/clipboard.h"

#include <SDL.h>

namespace engine::device {

bool CopyToClipboard(const std::string& text) { return SDL_SetClipboardText(text.c_str()) == 0; }

} // namespace engine::device
