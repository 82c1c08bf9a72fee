// Where downloaded bundles can be had. Only the server knows; its last answer is kept for the next run.
#pragma once

#include "library/bundles/delivery/cache.h"
#include "library/bundles/delivery/manifest.h"
#include "library/bundles/delivery/routine_operation.h"
#include "library/bundles/delivery/server.h"
#include "library/bundles/delivery/settings.h"
#include "library/core/io/data_storage_parameter.h"

namespace bundles::delivery {

class BundleExternalManifest {
public:
    explicit BundleExternalManifest(core::io::IDataStorage& storage);

    // Null when the server has never sent the addresses of this bundle.
    const BundleDescription* GetBundleInfoByHash(const std::string& hash);
    void SetData(FetchResult data) { data_.SetValue(std::move(data)); }
    void AddData(const FetchResult& data);

private:
    core::io::DataStorageParameter<FetchResult> data_;
};

class BundleFetchController {
public:
    BundleFetchController(const BundleBuildManifest& manifest, AssetBundleCacheManager& cache, IServer& server,
                          const RequestSettings& settings, core::io::IDataStorage& storage,
                          std::shared_ptr<core::logging::ILogging> logger);

    // --- what came with the program ---
    bool IsInternalFetched() const { return !manifest_.bundles.empty(); }
    // Clears the cache of bundles that the build no longer lists, once a run. Fails without a build manifest.
    OperationPointer RunInternalFetch();

    // --- the addresses of everything else ---
    bool IsWasFetched() const { return background_->IsSuccess(); }
    // Fetches the list of addresses. Waits for a connection and tries until it succeeds.
    OperationPointer RunFetchInBackground();
    // Fetches the list of addresses for a caller that can't wait forever: fails after `fetch_global_timeout`, while the
    // fetch itself goes on.
    OperationPointer RunFetch();
    // Raised with the reason whenever a try of `RunFetchInBackground` fails.
    engine::Event<const std::string&> OnErrorTryingAttempt;

    // --- the addresses of one bundle ---
    // Empty until the server has sent them.
    std::vector<std::string> AddressesOf(const BundleBuildDetails& bundle);
    bool IsWasFetched(const BundleBuildDetails& bundle) { return !AddressesOf(bundle).empty(); }
    // Asks the server for the addresses of this bundle alone. Succeeds with any answer, even one that lacks the bundle.
    engine::Routine RunFetch(const BundleBuildDetails& bundle, Outcome& outcome);

private:
    void Log(const std::string& text) const;
    enum class Patience { Limited, Endless };
    engine::Routine UpdateCache(Outcome& outcome);
    engine::Routine FetchAll(Outcome& outcome);
    engine::Routine WaitForFetch(Outcome& outcome);
    engine::Routine Request(std::vector<std::string> hashes, Patience patience, IServer::Answer& answer);
    engine::Routine Ask(std::vector<std::string> hashes, std::optional<float> end, IServer::Answer& all);

    const BundleBuildManifest& manifest_;
    AssetBundleCacheManager& cache_;
    IServer& server_;
    const RequestSettings& settings_;
    std::shared_ptr<core::logging::ILogging> logger_;
    BundleExternalManifest external_manifest_;
    std::int64_t last_frame_run_fetch_ = 0;
    std::shared_ptr<RoutineOperation> internal_, background_, foreground_;
};

} // namespace bundles::delivery
