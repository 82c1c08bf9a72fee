// A template below templates/windows with a `windows.WindowModelHolder` on its root is the window that its file is
// named after: quit_game.yaml is QuitGame.
#pragma once

#include "tools/build_content/values.h"

namespace build_content {

// The window that a template is named after: "windows/win_level" is "WinLevel".
std::string WindowTokenOf(const std::string& path);

// Adds every window to the config that lists them. Refuses a window that lacks an object which its view needs.
Yaml WithAllWindows(Yaml config, const Vocabulary& words);

} // namespace build_content
