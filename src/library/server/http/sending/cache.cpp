/*
 * Stores the texts of answers by key and finds them again, first among its own entries and then in
 * the persistent cache. `GetCacheInfo` decides by the cache level of the request whether to look
 * at all, and takes the data hash as the key, so `Set` has to be given the same one for an entry
 * to be found.
 */
#include "library/server/http/sending/cache.h"

#include "library/core/io/hash_utils.h"

namespace server::http {

static std::string FolderOf(const std::string& directory_name) {
    if (directory_name.empty()) throw engine::ArgumentError("directoryName is empty");
    return core::io::HashUtils::GenerateGuid(directory_name);
}

// `cache_` works on `*storage_`, so `storage_` has to stay declared before it.
CacheControl::CacheControl(core::io::DataStorage& storage, const std::string& directory_name,
                           std::shared_ptr<Entries> persistent_cache, std::shared_ptr<core::logging::ILogging> logger)
    : storage_(storage.GetOrCreateChild(FolderOf(directory_name))),
      cache_(*storage_, FolderOf(directory_name) + "::"),
      persistent_cache_(std::move(persistent_cache)),
      logger_(std::move(logger)) {}

void CacheControl::Set(const std::string& key, const HttpResponse& response) {
    if (key.empty()) return core::logging::IsWarn(logger_.get(), this).Log("Key is null or empty");
    if (response.IsError() || response.IsCanceled()) return;
    cache_.Add(key, std::string(response.AsString()));
    cache_.Save();
}

std::optional<std::string> CacheControl::GetInfo(const std::string& key) {
    if (cache_.ExistKey(key)) return cache_.GetValue(key);
    if (persistent_cache_ && persistent_cache_->ExistKey(key)) return persistent_cache_->GetValue(key, "");
    return std::nullopt;
}

std::optional<std::string> CacheControl::GetCacheInfo(const HttpRequestParameters& parameters) {
    const CacheLevel level = parameters.Cache.level;
    // Only the own entry goes; one in the persistent cache stays.
    if (level == CacheLevel::NoCacheNoStore) Clear(parameters.GetDataHash());
    const bool may_look = level == CacheLevel::CacheOnly || level == CacheLevel::CacheIfAvailable;
    return may_look ? GetInfo(parameters.GetDataHash()) : std::nullopt;
}

} // namespace server::http
