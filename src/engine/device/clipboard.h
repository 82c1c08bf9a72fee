#pragma once

#include <string>

namespace engine::device {

// False when there is no display, and so no clipboard.
bool CopyToClipboard(const std::string& text);

} // namespace engine::device
