// The whole build: from the content folder to what the program loads.
#pragma once

#include "tools/build_content/files.h"

namespace build_content {

// `types` is the file that list_types writes. The files in `generated` are packaged as if they were among the content's
// resources. Returns every mistake in the content as "file:line: what"; if there is any, nothing is written.
std::vector<std::string> BuildContent(const fs::path& content, const fs::path& types, const fs::path& output,
                                      const fs::path& generated = {});

} // namespace build_content
