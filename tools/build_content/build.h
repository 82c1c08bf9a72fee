// The whole build: from the content folder to what the program loads.
#pragma once

#include "tools/build_content/files.h"

namespace build_content {

// `types` is the file that list_types writes. Answers with everything that must be mended, "file:line: what"; then
// nothing is written. The files in `generated` are packaged as if they lay among the content's resources.
std::vector<std::string> BuildContent(const fs::path& content, const fs::path& types, const fs::path& output,
                                      const fs::path& generated = {});

} // namespace build_content
