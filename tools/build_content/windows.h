// A template below templates/windows with a `windows.WindowModelHolder` on its root is the window that its file is
// named after: quit_game.yaml is QuitGame.
#pragma once

#include "tools/build_content/values.h"

namespace build_content {

// "windows/win_level" is the window "WinLevel".
std::string WindowTokenOf(const std::string& path);

// The config of the windows, with an entry for each of those. Refuses one that lacks what its view needs.
Yaml WithAllWindows(Yaml config, const Vocabulary& words);

} // namespace build_content
