// The whole build: from the content folder to what the program loads.
#pragma once

#include "tools/build_content/files.h"

namespace build_content {

// `types` is the file that list_types writes. Answers with everything that must be mended, "file:line: what"; then
// nothing is written.
std::vector<std::string> BuildContent(const fs::path& content, const fs::path& types, const fs::path& output);

} // namespace build_content
