/*
 * Carries out the game's bundle interface by passing each call to the bundle library that the
 * controller keeps. It has no state of its own beyond a reference to that controller.
 */
#pragma once

#include "game/bundles/api/loading.h"
#include "game/bundles/loading/controller.h"

namespace bundles::loading {

class BundlesLoadingFacade final : public IBundlesLoadingFacade {
public:
    explicit BundlesLoadingFacade(BundleResourcesController& controller) : controller_(controller) {}

    engine::Task<std::string> RunOperationBundles(BundleParameters parameters) override;
    // Throws `StateError` before the controller is initialized, as the fetch methods do;
    // `RunOperationBundles` answers with a text instead.
    bool IsBundleLoaded(const std::string& guid) const override { return Library().IsBundleLoaded(guid); }

    bool IsBundlesFetched() const override { return Fetch().IsWasFetched(); }
    bool IsBundlesFetchedInternal() const override { return Fetch().IsInternalFetched(); }
    references::OperationPointer FetchBundles() override { return Fetch().RunFetch(); }
    references::OperationPointer InternalFetchBundles() override { return Fetch().RunInternalFetch(); }

private:
    // Asked for anew at each call, so the facade can be made before the library is.
    control::BundleResourcesManager& Library() const { return controller_.Module(); }
    delivery::BundleFetchController& Fetch() const { return Library().GetFetchController(); }
    engine::Task<std::string> Run(control::BundlePackControl& pack, BundleOperationType type);

    BundleResourcesController& controller_;
};

} // namespace bundles::loading
