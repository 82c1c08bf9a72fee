#pragma once

#include <string>

namespace engine::device {

// False without a screen.
bool CopyToClipboard(const std::string& text);

} // namespace engine::device
