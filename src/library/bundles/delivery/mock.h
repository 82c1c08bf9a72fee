// The mock mode of the library, which `LibraryParameters::mock` switches on. No server is asked and nothing is
// downloaded, but every request takes its time and may fail, so that a developer can watch how loading screens behave.
#pragma once

#include "library/bundles/delivery/download.h"

namespace bundles::delivery {

struct MockBundleOperationParameters {
    // How many tries of every download fail before one succeeds; -1 lets all of them fail.
    int simulation_fail_bundle_request = 3;
};

// Knows an address for every bundle, after three seconds.
class MockServer final : public IServer {
public:
    engine::Task<Answer> GetBundlesList(std::vector<std::string> hashes) override;
    bool IsNetwork() const override { return true; }
    bool IsReachable() const override { return true; }
};

// Every try takes three seconds. What comes in the end is a bundle without assets.
class MockBundleDownload final : public IBundleDownload {
public:
    MockBundleDownload(AssetBundleCacheManager& cache, BundleBuildDetails bundle,
                       MockBundleOperationParameters parameters)
        : cache_(cache), bundle_(std::move(bundle)), parameters_(parameters) {}

    engine::Routine Run(std::vector<std::string> addresses, Outcome& outcome) override;
    float Progress() const override { return 0; }

private:
    AssetBundleCacheManager& cache_;
    const BundleBuildDetails bundle_;
    const MockBundleOperationParameters parameters_;
};

} // namespace bundles::delivery
