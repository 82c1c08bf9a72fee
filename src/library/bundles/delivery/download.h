// Downloads one bundle into the cache: the whole file, or nothing.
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

class IBundleDownload {
public:
    virtual ~IBundleDownload() = default;

    // Downloads from the addresses in turn, until one has delivered the bundle or no try is left.
    virtual engine::Routine Run(std::vector<std::string> addresses, Outcome& outcome) = 0;
    // Raised with the reason whenever a try fails.
    engine::Event<const std::string&> OnErrorTryingAttempt;
    // From 0 to 1.
    virtual float Progress() const = 0;
};

class BundleDownload final : public IBundleDownload {
public:
    // The number of tries and the time-outs come from the options, or from the settings where the options have none.
    BundleDownload(AssetBundleCacheManager& cache, const IServer& server, const RequestSettings& settings,
                   BundleBuildDetails bundle, const references::BundleOptions& options)
        : cache_(cache), server_(server), settings_(settings), bundle_(std::move(bundle)), options_(options) {}

    engine::Routine Run(std::vector<std::string> addresses, Outcome& outcome) override;
    float Progress() const override { return request_ ? request_->Progress() : 0; }

private:
    struct Try {
        std::string error;
        engine::net::Result result = engine::net::Result::Success;
    };
    engine::Routine Fetch(std::string address, float longest_seconds, Try& end);

    AssetBundleCacheManager& cache_;
    const IServer& server_;
    const RequestSettings& settings_;
    const BundleBuildDetails bundle_;
    const references::BundleOptions options_;
    int timeouts_ = 0;
    std::unique_ptr<engine::net::WebRequest> request_;
};

} // namespace bundles::delivery
