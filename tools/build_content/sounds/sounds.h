// Turns scores into sound files, and keeps these in a cache under a checksum of everything that they are made from.
#pragma once

#include <future>

#include "tools/build_content/files.h"
#include "tools/build_content/yaml.h"

namespace build_content {

// The cache that all checkouts of this user share. For a user without a home folder it is `otherwise`.
fs::path SharedSoundCache(const fs::path& otherwise);

// The sound file of a score. Refuses a wrong score at once. A score that is not in the cache is played on another
// thread.
std::shared_future<std::string> MakeSound(const Yaml& text, const fs::path& cache);

} // namespace build_content
