/*
 * Keeps downloaded bundles in one folder per hash and clears out those no longer wanted. A
 * download is written beside the data under its own name: MakeDownloadPath gives the path, the
 * caller checks the file, and TakeDownload renames it to the name that GetCachePath looks for. An
 * unfinished file therefore doesn't count as cached. UpdateLastLoadTime stores the time of a load,
 * from which UpdateCache, through IsExpired, later decides what is too old.
 */
#include "library/bundles/delivery/cache.h"

#include <unistd.h>

#include "engine/files/files.h"
#include "library/bundles/delivery/manifest.h"
#include "library/core/io/common_io.h"
#include "library/core/io/system_io.h"
#include "library/core/serialize/json.h"

namespace bundles::delivery {

using core::io::CommonIO;
using core::serialize::EngineJsonConverter;
using engine::DateTime;
using engine::TimeSpan;
using Path = AssetBundleCacheManager::Path;

namespace {

constexpr const char *data_name = "__data", *download_name = "__download", *meta_name = "__metaFile";

struct SaveData {
    std::int32_t lifetime = 0; // in seconds after the last load; 0 is the usual one
    std::int64_t last_load_time = 0;
    static void Describe(auto& type) {
        type.Field("lifetime", &SaveData::lifetime);
        type.Field("last_load_time", &SaveData::last_load_time);
    }
};

SaveData ReadSaveData(const Path& file) {
    return EngineJsonConverter::FromJson<SaveData>(engine::files::ReadFile(file).value_or(""));
}

} // namespace

Path AssetBundleCacheManager::RuntimeCachePath() {
    const Path first = engine::files::DataFolder() / "bundles_cache";
    return CommonIO::IsDirectoryExists(first)
               ? first
               : core::io::ApplicationRoot::CreatePath(Path("BundleResources") / "bundles_cache");
}

AssetBundleCacheManager::AssetBundleCacheManager(std::shared_ptr<core::logging::ILogging> logger, Path folder)
    : logger_(std::move(logger)), folder_(std::move(folder)) {
    core::logging::IsTrace(logger_.get(), this, "CheckoutCache")
        .Log((CommonIO::IsDirectoryExists(folder_) ? "Cache directory is exist in " : "Create new cache in ") +
             folder_.string());
    CommonIO::CreateDirectory(folder_);
    // A read-only folder is only logged: what came with the game needs no cache, and downloads fail by themselves.
    if (access(folder_.c_str(), W_OK) != 0)
        core::logging::IsError(logger_.get(), this)
            .Log("[CheckoutCache] Cache path " + folder_.string() + " is read only");
    core::logging::IsTrace(logger_.get(), this, "CheckoutCache").Log("Cache is  checkout in " + folder_.string());
}

// RemoveCache deletes this folder with all its contents, so a hash that IsFileName turns down
// yields an empty path instead of a place that might lie outside the cache.
Path AssetBundleCacheManager::FolderOf(const std::string& hash) const {
    return IsFileName(hash) ? folder_ / hash : Path();
}

// Two layouts are known. For the hash ab12, ab12/__data is tried first, then ab12/ab12/__data.
Path AssetBundleCacheManager::GetCachePath(const std::string& hash) const {
    const Path folder = FolderOf(hash);
    if (!folder.empty())
        for (const Path& file : {folder / data_name, folder / hash / data_name})
            if (CommonIO::IsFileExists(file)) return file;
    return {};
}

bool AssetBundleCacheManager::RemoveCache(const std::string& hash) {
    const Path folder = FolderOf(hash);
    if (folder.empty()) return false;
    const bool is_gone = CommonIO::DeleteDirectory(folder, CommonIO::Contents::DeleteToo);
    if (!is_gone)
        core::logging::IsException(logger_.get(), this, "ClearCache")
            .Log("Bundle hash(" + hash + ") don't delete, because exception");
    return is_gone;
}

bool AssetBundleCacheManager::UpdateLastLoadTime(const std::string& hash) {
    if (!IsCached(hash)) return false;
    const Path file = FolderOf(hash) / meta_name;
    // The old data is read first so that writing the new time keeps the stored lifetime.
    SaveData data = ReadSaveData(file);
    data.last_load_time = engine::Clock::UtcNow().Ticks();
    return engine::files::WriteFile(file, EngineJsonConverter::ToJson(data)) == engine::files::Result::Done;
}

Path AssetBundleCacheManager::MakeDownloadPath(const std::string& hash) {
    const Path folder = FolderOf(hash);
    return !folder.empty() && CommonIO::CreateDirectory(folder) ? folder / download_name : Path();
}

// Call this only after MakeDownloadPath and the check of the file. Both names are in one folder,
// so the rename copies nothing and replaces older data in one step.
bool AssetBundleCacheManager::TakeDownload(const std::string& hash) {
    const Path folder = FolderOf(hash);
    std::error_code problem;
    std::filesystem::rename(folder / download_name, folder / data_name, problem);
    return !problem;
}

// A lifetime of 3600 ends an hour after the last load, and 0 or less means 150 days. A bundle
// without a stored load time doesn't expire, so one that was downloaded but not loaded yet stays
// while its hash is listed.
bool AssetBundleCacheManager::IsExpired(const std::string& hash) const {
    const SaveData data = ReadSaveData(FolderOf(hash) / meta_name);
    const TimeSpan lifetime = data.lifetime > 0 ? TimeSpan::Seconds(data.lifetime) : TimeSpan::Days(150);
    return data.last_load_time != 0 && engine::Clock::UtcNow() - DateTime(data.last_load_time) >= lifetime;
}

engine::Routine AssetBundleCacheManager::UpdateCache(std::set<std::string> hashes) {
    core::logging::IsTrace(logger_.get(), this, "UpdateCache").Log("Path=(" + folder_.string() + ")");
    std::error_code problem;
    int handled = 0;
    // With an error code, a folder that can't be opened gives an empty loop instead of an
    // exception.
    for (const auto& entry : std::filesystem::directory_iterator(folder_, problem)) {
        if (!entry.is_directory(problem)) continue;
        const std::string hash = entry.path().filename();
        if ((!hashes.contains(hash) || IsExpired(hash)) && RemoveCache(hash))
            core::logging::IsTrace(logger_.get(), this, "UpdateCache").Log("Bundle hash(" + hash + ") was deleted");
        // Kept folders count too: with 25 folders, the work pauses for a frame after the 11th and
        // the 22nd.
        if (++handled % 11 == 0) co_await engine::NextFrame();
    }
    core::logging::IsInfo(logger_.get(), this, "UpdateCache").Log("Updating cache data was done");
}

} // namespace bundles::delivery
