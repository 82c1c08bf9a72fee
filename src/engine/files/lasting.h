// Files that outlast a power cut, written without making a frame wait for the disk.
//
//     WriteLastingFile(path, "level 12");
//     ReadLastingFile(path);  // "level 12", also after a kill; after a power cut that, or the text before it
//
// The bytes go into a draft beside the file, with a checksum. Another thread then flushes them into the file itself and
// removes the draft. A draft that a power cut has spoilt is passed over.
#pragma once

#include "engine/files/files.h"

namespace engine::files {

// From any thread.
Result WriteLastingFile(const std::filesystem::path& path, std::string_view bytes);
std::optional<std::string> ReadLastingFile(const std::filesystem::path& path);
// Returns when all that was written before is on the disk, or refused by it. That can outlast a frame.
void FinishLastingWrites();

} // namespace engine::files
