#include "library/core/io/common_io.h"

#include <fnmatch.h>

#include "engine/base/log.h"
#include "engine/files/files.h"

namespace core::io {

namespace fs = std::filesystem;
using Path = CommonIO::Path;

// Returns the result of `work`. When that throws, it logs the message and returns an empty result.
template <class Work>
static auto Guarded(const std::string& message, Work work) -> decltype(work()) {
    try {
        return work();
    } catch (const fs::filesystem_error& error) {
        engine::LogException("io.CommonIO", message + ": " + error.code().message());
        return decltype(work())();
    }
}

// Only * and ? are wildcards: names of sessions and reports are full of brackets.
static std::string WithPlainBrackets(const std::string& pattern) {
    std::string plain;
    for (const char letter : pattern) letter == '[' ? plain += "[[]" : plain += letter;
    return plain;
}

template <class Iterator>
static std::vector<Path> Find(const Path& directory, const std::string& pattern, fs::file_type type) {
    std::vector<Path> found;
    if (!CommonIO::IsDirectoryExists(directory)) return found;
    for (const fs::directory_entry& entry : Iterator(directory))
        if (entry.status().type() == type &&
            fnmatch(WithPlainBrackets(pattern).c_str(), entry.path().filename().c_str(), FNM_NOESCAPE) == 0)
            found.push_back(entry.path());
    std::ranges::sort(found, {}, &Path::native);
    return found;
}

static std::vector<Path> DeleteOldest(std::vector<Path> paths, int max_count) {
    if (max_count <= 0 || std::ssize(paths) <= max_count) return {};
    std::ranges::sort(paths, std::greater(),
                      [](const Path& path) { return engine::files::CreationTime(path).value_or(engine::DateTime()); });
    paths.erase(paths.begin(), paths.begin() + max_count);
    for (Path& path : paths) {
        fs::remove_all(path);
        path = fs::absolute(path);
    }
    return paths;
}

bool CommonIO::IsFileExists(const Path& path) {
    std::error_code ignored;
    return fs::exists(path, ignored) && !fs::is_directory(path, ignored);
}
bool CommonIO::IsDirectoryExists(const Path& path) {
    std::error_code ignored;
    return fs::is_directory(path, ignored);
}
bool CommonIO::CreateDirectory(const Path& path) {
    return Guarded("Cannot create directory(" + path.string() + ")", [&] {
        fs::create_directories(path);
        return true;
    });
}
bool CommonIO::DeleteFile(const Path& path) {
    return Guarded("Cannot delete file: " + path.string(), [&] {
        if (IsFileExists(path)) fs::remove(path);
        return true;
    });
}
bool CommonIO::DeleteDirectory(const Path& path, Contents contents) {
    return Guarded("Cannot delete directory(" + path.string() + ")", [&] {
        if (IsDirectoryExists(path)) contents == Contents::DeleteToo ? fs::remove_all(path) : fs::remove(path);
        return true;
    });
}

std::int64_t CommonIO::FileSize(const Path& path) {
    return Guarded("Cannot get file info by path: " + path.string(),
                   [&] { return IsFileExists(path) ? std::int64_t(fs::file_size(path)) : 0; });
}
Path CommonIO::GetFullPathFileDirectory(const Path& path) {
    return Guarded("Cannot GetFullPathFileDirectory: " + path.string(),
                   [&] { return fs::absolute(path).parent_path(); });
}
void CommonIO::CopyFileTo(const Path& source, const Path& target) {
    if (target.empty() || !IsFileExists(source)) return;
    Guarded("Cannot copy file from (" + source.string() + ") to (" + target.string() + ")",
            [&] { return fs::copy_file(source, target, fs::copy_options::skip_existing); });
}

std::vector<Path> CommonIO::GetFiles(const Path& directory, const std::string& pattern, Search search) {
    return Guarded("Cannot get files from directory: " + directory.string(), [&] {
        return search == Search::AllDirectories
                   ? Find<fs::recursive_directory_iterator>(directory, pattern, fs::file_type::regular)
                   : Find<fs::directory_iterator>(directory, pattern, fs::file_type::regular);
    });
}
Path CommonIO::SearchDirectory(const Path& directory, const std::string& pattern) {
    return Guarded("Cannot get directory by path: " + directory.string() + " with pattern " + pattern, [&] {
        const auto found = Find<fs::directory_iterator>(directory, pattern, fs::file_type::directory);
        return found.empty() ? Path() : found.front();
    });
}

std::vector<Path> CommonIO::DeleteFiles(const Path& directory, const std::string& pattern, int max_count) {
    return Guarded("Cannot DeleteFiles: " + directory.string(), [&] {
        return DeleteOldest(Find<fs::directory_iterator>(directory, pattern, fs::file_type::regular), max_count);
    });
}
std::vector<Path> CommonIO::DeleteDirectories(const Path& directory, const std::string& pattern, int max_count) {
    return Guarded("Cannot DeleteDirectories: " + directory.string(), [&] {
        return DeleteOldest(Find<fs::directory_iterator>(directory, pattern, fs::file_type::directory), max_count);
    });
}

} // namespace core::io
