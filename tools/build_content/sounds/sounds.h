// Makes sound files of scores, each only once: they are kept by a digest of all that goes into them.
#pragma once

#include <future>

#include "tools/build_content/files.h"
#include "tools/build_content/yaml.h"

namespace build_content {

// The folder that all checkouts of this user share; the other one for a user without a home.
fs::path SharedSoundCache(const fs::path& otherwise);

// Refuses a wrong score at once. One that is not in the cache is played on a thread of its own.
std::shared_future<std::string> MakeSound(const Yaml& text, const fs::path& cache);

} // namespace build_content
