// The texts of earlier answers, kept on the device for requests whose cache policy asks for them.
#pragma once

#include "library/core/io/persistent_save_data.h"
#include "library/server/http/messages/response.h"

namespace server::http {

class CacheControl {
public:
    using Entries = core::io::ISaveData<std::string, std::string>;

    // Every name has a folder of its own in the storage; an empty one throws `ArgumentError`. What is not found there
    // is looked for in the persistent cache, which is only read.
    CacheControl(core::io::DataStorage& storage, const std::string& directory_name,
                 std::shared_ptr<Entries> persistent_cache = {}, std::shared_ptr<core::logging::ILogging> logger = {});

    // An error is not stored, and neither is a request that was stopped.
    void Set(const std::string& key, const HttpResponse& response);
    std::optional<std::string> GetInfo(const std::string& key);
    // The entry for the request, if its cache policy allows one to be used.
    std::optional<std::string> GetCacheInfo(const HttpRequestParameters& parameters);
    void Clear(const std::string& key) { cache_.Remove(key); }

private:
    std::shared_ptr<core::io::DataStorage> storage_;
    core::io::PersistentSaveData<std::string, std::string> cache_;
    std::shared_ptr<Entries> persistent_cache_;
    std::shared_ptr<core::logging::ILogging> logger_;
};

} // namespace server::http
