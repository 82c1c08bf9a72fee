#pragma once

#include "game/packs/api/controller.h"
#include "game/packs/api/loading.h"
#include "library/core/logging/outputs.h"

namespace packs::loading {

class BundlesLoadingFacade final : public IBundlesLoadingFacade {
public:
    explicit BundlesLoadingFacade(BundleResourcesController& controller) : controller_(controller) {}

    engine::Task<std::string> RunOperationBundles(BundleParameters parameters) override;

    bool IsBundlesFetched() const override { return Fetch().IsWasFetched(); }
    bool IsBundlesFetchedInternal() const override { return Fetch().IsInternalFetched(); }
    bundles::references::OperationPointer FetchBundles() override { return Fetch().RunFetch(); }
    bundles::references::OperationPointer InternalFetchBundles() override { return Fetch().RunInternalFetch(); }

    void SetLogger(std::shared_ptr<core::logging::ILogging> logger, core::logging::FilterState filter) override {
        logger_.SetFilterState(filter);
        logger_.Set(std::move(logger));
    }

private:
    // Throws `StateError` before the start of the game has initialised the bundle library.
    bundles::control::BundleResourcesManager& Library() const;
    bundles::delivery::BundleFetchController& Fetch() const { return Library().GetFetchController(); }
    // Logs the exception that is being handled, and answers with its text.
    std::string LogException(const char* operation);

    BundleResourcesController& controller_;
    core::logging::LoggerProxy logger_;
};

} // namespace packs::loading
