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

// These can be called on any thread.
Result WriteLastingFile(const std::filesystem::path& path, std::string_view bytes);
std::optional<std::string> ReadLastingFile(const std::filesystem::path& path);
// Returns when everything written so far is on the disk, or was refused by it. That can take longer than a frame.
void FinishLastingWrites();

} // namespace engine::files
