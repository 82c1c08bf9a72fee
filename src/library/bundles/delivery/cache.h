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

    // Where the folder can't be written, that is logged, and every download fails.
    explicit AssetBundleCacheManager(std::shared_ptr<core::logging::ILogging> logger, Path folder = RuntimeCachePath());
    // The folder that early versions of the game used, as long as it exists; else one among the library modules' files.
    static Path RuntimeCachePath();

    // Whether the cache has a file for this hash. The file may be damaged.
    bool IsCached(const std::string& hash) const { return !GetCachePath(hash).empty(); }
    // The path of the cached file; empty when there is none.
    Path GetCachePath(const std::string& hash) const;
    // True when no file of this hash is left.
    bool RemoveCache(const std::string& hash);
    bool UpdateLastLoadTime(const std::string& hash);

    // The path for a download that was not checked yet. Empty when the file can't be made.
    Path MakeDownloadPath(const std::string& hash);
    bool TakeDownload(const std::string& hash);

    // Deletes bundles whose hash is not in the set, and those that were not loaded for a long time. Takes a few folders
    // a frame.
    engine::Routine UpdateCache(std::set<std::string> hashes);

private:
    // The folder of a hash; empty for a hash that is no valid file name.
    Path FolderOf(const std::string& hash) const;
    bool IsExpired(const std::string& hash) const;

    std::shared_ptr<core::logging::ILogging> logger_;
    Path folder_;
};

} // namespace bundles::delivery
