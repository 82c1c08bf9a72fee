// Loads and unloads what a reference stands for, in one line that can be awaited. A failure is logged.
#pragma once

#include "library/bundles/references/loading.h"

namespace packs::loading {

struct BundleResourcesLoadingHelper {
    // The bundle and everything that it depends on. True after a success.
    static engine::Task<bool> LoadBundle(bundles::references::BundleReference reference);
    static engine::Task<bool> UnloadBundle(bundles::references::BundleReference reference);

    // None when the asset can't be loaded, or has another type.
    template <class Reference, class Asset = typename Reference::RequiredType>
    static engine::Task<std::shared_ptr<Asset>> LoadResource(Reference reference) {
        return bundles::references::LoadRequired<Reference, Asset>(std::move(reference));
    }
    static engine::Task<> UnloadResource(bundles::references::ResourceReference reference);
};

} // namespace packs::loading
