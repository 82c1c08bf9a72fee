// Whole files, and where the player's own are kept. Paths are joined by `/`, which keeps an absolute second part.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/time.h"

namespace engine::files {

// The folder with the player's data on this device.
const std::filesystem::path& DataFolder();
void SetDataFolder(std::filesystem::path folder);

// Whether the folder is there and takes files, as long as there is room on the disk.
bool IsWritable(const std::filesystem::path& folder);

enum class Result { Done, FolderMissing, DiskFull, Failed };

// None when there is no such file; a file that can't be read is logged as well.
std::optional<std::string> ReadFile(const std::filesystem::path& path);
// Writes a new file beside the old one and then renames it. Whenever the program is killed, the old or the new file is
// there, whole.
Result WriteFile(const std::filesystem::path& path, std::string_view bytes);
// Like `WriteFile`, but the file is whole after a power cut, too. It waits for the disk, which can take longer than a
// frame.
Result WriteFlushedFile(const std::filesystem::path& path, std::string_view bytes);
// When the file was created, or last changed where the device does not keep the time of creation. None when there is no
// such file.
std::optional<DateTime> CreationTime(const std::filesystem::path& path);

// Adds to the end of a file that others may read meanwhile, but not write.
class Appender {
public:
    Appender() = default;
    ~Appender() { Close(); }
    Appender(const Appender&) = delete;

    Result Open(const std::filesystem::path& path);
    Result Append(std::string_view bytes);
    void Close();

private:
    int file_ = -1;
};

} // namespace engine::files
