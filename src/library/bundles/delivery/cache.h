// The bundles that were downloaded, each in a folder named after its hash.
#pragma once

#include <filesystem>
#include <set>

#include "engine/waiting/task.h"
#include "library/core/logging/logging.h"

namespace bundles::delivery {

class AssetBundleCacheManager {
public:
    using Path = std::filesystem::path;

    // Throws `StateError` when nothing can be written there.
    explicit AssetBundleCacheManager(std::shared_ptr<core::logging::ILogging> logger, Path folder = RuntimeCachePath());
    // Where the game had it first, as long as that folder is there; else among the files of the library modules.
    static Path RuntimeCachePath();

    // Whether there is a file, whole or not.
    bool IsCached(const std::string& hash) const { return !GetCachePath(hash).empty(); }
    // Empty when it is not cached.
    Path GetCachePath(const std::string& hash) const;
    // True when nothing is left of it.
    bool RemoveCache(const std::string& hash);
    bool UpdateLastLoadTime(const std::string& hash);

    // Where a download is put until it has proved to be whole. Empty when there can be no such file.
    Path MakeDownloadPath(const std::string& hash);
    bool TakeDownload(const std::string& hash);

    // Deletes, a few folders a frame, what is not in the set and what was not loaded for a long time.
    engine::Routine UpdateCache(std::set<std::string> hashes);

private:
    // Empty for a hash that can't name one.
    Path FolderOf(const std::string& hash) const;
    bool IsExpired(const std::string& hash) const;

    std::shared_ptr<core::logging::ILogging> logger_;
    Path folder_;
};

} // namespace bundles::delivery
