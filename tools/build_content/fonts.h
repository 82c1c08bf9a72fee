// Fonts: letters as distance fields, baked once and then kept in a cache folder.
#pragma once

#include <set>

#include "tools/build_content/yaml.h"

namespace build_content {

// The recipe lists the names of installed font files, and ranges of letters by their first and last one.
std::string BakeFont(const Yaml& recipe, std::set<char32_t> letters, const fs::path& cache);

} // namespace build_content
