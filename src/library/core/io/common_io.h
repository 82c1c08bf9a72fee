// Files and folders without exceptions: what fails is logged and answered by false or nothing.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace core::io {

class CommonIO {
public:
    using Path = std::filesystem::path;

    static bool IsFileExists(const Path& path);
    static bool IsDirectoryExists(const Path& path);
    // True when the directory exists afterwards.
    static bool CreateDirectory(const Path& path);
    // True when the file does not exist afterwards.
    static bool DeleteFile(const Path& path);
    enum class Contents { Refuse, DeleteToo };
    static bool DeleteDirectory(const Path& path, Contents contents);

    // 0 for a missing file.
    static std::int64_t FileSize(const Path& path);
    static Path GetFullPathFileDirectory(const Path& path);
    // Does not replace a target that exists.
    static void CopyFileTo(const Path& source, const Path& target);

    // Finds the files whose names match a pattern with * and ?, in alphabetical order.
    enum class Search { TopDirectoryOnly, AllDirectories };
    static std::vector<Path> GetFiles(const Path& directory, const std::string& pattern,
                                      Search search = Search::TopDirectoryOnly);
    // The first directory whose name matches the pattern, or an empty path.
    static Path SearchDirectory(const Path& directory, const std::string& pattern);

    // Keep the newest that match the pattern, delete the rest and return their paths. Nothing is deleted for a count of
    // 0.
    static std::vector<Path> DeleteFiles(const Path& directory, const std::string& pattern, int max_count);
    static std::vector<Path> DeleteDirectories(const Path& directory, const std::string& pattern, int max_count);
};

} // namespace core::io
