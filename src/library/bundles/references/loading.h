// Loads what references stand for. The answer is always an operation, which may be over already: when all is at hand,
// and also when the bundle library is not there yet or does not know the reference.
#pragma once

#include "library/bundles/references/bundle_library.h"
#include "library/bundles/references/references.h"

namespace bundles::references {

using OperationPointer = std::shared_ptr<core::tasks::IOperation>;

// --- one asset, which becomes the operation's data ---
OperationPointer LoadResource(const ResourceReference& reference);
OperationPointer UnloadResource(const ResourceReference& reference);
// For who needs the asset itself, as its reference promises it. None, with an error in the log, when it can't be loaded
// or is something else.
template <class Reference, class Asset = typename Reference::RequiredType>
engine::Task<std::shared_ptr<Asset>> LoadRequired(Reference reference);
// Without a GUID when the asset is in no bundle.
BundleReference CreateBundleReference(const ResourceReference& reference);

// --- a bundle, with everything that it depends on ---
OperationPointer LoadBundle(const BundleReference& reference);
OperationPointer UnloadBundle(const BundleReference& reference);
bool IsBundleLoaded(const BundleReference& reference);
bool IsContainsAsset(const BundleReference& reference, const std::string& asset_guid);

// Null when the bundle is unknown or the library not there; the questions after it throw `KeyError` then.
const BundleBuildDetails* GetBundleDetails(const BundleReference& reference);
std::int32_t GetBundleFileSize(const BundleReference& reference);
enum class Dependencies { Included, LeftOut };
// Whether it, or one of those that it depends on, is downloaded instead of packaged.
bool IsExternal(const BundleReference& reference, Dependencies dependencies = Dependencies::LeftOut);
// Whether it can be loaded without a network.
bool IsCached(const BundleReference& reference, Dependencies dependencies);

void LogFailedLoad(const ResourceReference& reference, const std::type_info& required,
                   const core::tasks::TaskSourceResult& end);
template <class Reference, class Asset>
engine::Task<std::shared_ptr<Asset>> LoadRequired(Reference reference) {
    const OperationPointer loading = LoadResource(reference);
    const auto end = co_await core::tasks::WaitDataTask(*loading);
    auto asset = std::dynamic_pointer_cast<Asset>(end.Result.template Object<engine::Asset>());
    if (!asset) LogFailedLoad(reference, typeid(Asset), end);
    co_return asset;
}

} // namespace bundles::references
