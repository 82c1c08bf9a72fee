// Brings one bundle into the cache: whole, or not at all.
#pragma once

#include "engine/net/web_request.h"
#include "library/bundles/delivery/cache.h"
#include "library/bundles/delivery/manifest.h"
#include "library/bundles/delivery/routine_operation.h"
#include "library/bundles/delivery/server.h"
#include "library/bundles/delivery/settings.h"

namespace bundles::delivery {

// Whether a file has the size and the check sum of the bundle. From any thread.
bool IsWhole(const std::filesystem::path& file, const BundleBuildDetails& bundle);

class BundleDownload {
public:
    BundleDownload(AssetBundleCacheManager& cache, const IServer& server, const RequestSettings& settings)
        : cache_(cache), server_(server), settings_(settings) {}

    // One address after the other, again and again as the options say.
    engine::Routine Run(BundleBuildDetails bundle, std::vector<std::string> addresses,
                        references::BundleOptions options, Outcome& outcome);
    // Of every try that failed.
    engine::Event<const std::string&> OnErrorTryingAttempt;
    float Progress() const { return request_ ? request_->Progress() : 0; }

private:
    AssetBundleCacheManager& cache_;
    const IServer& server_;
    const RequestSettings& settings_;
    std::unique_ptr<engine::net::WebRequest> request_;
};

} // namespace bundles::delivery
