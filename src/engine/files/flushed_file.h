// For a file that must be whole after a power failure, too.
#pragma once

#include "engine/files/files.h"

namespace engine::files {

// As `WriteFile`, but the bytes are on the disk before they take the old file's place. That can outlast a frame.
Result WriteFlushedFile(const std::filesystem::path& path, std::string_view bytes);

} // namespace engine::files
