// Loads what references stand for. The answer is always an operation, which may be over already: when all is at hand,
// and also when the bundle library is not there yet or does not know the reference.
#pragma once

#include "library/bundles/references/bundle_library.h"
#include "library/bundles/references/references.h"

namespace bundles::references {

using OperationPointer = std::shared_ptr<core::tasks::IOperation>;

// How the caller would have it done. The library is told, and today works in the same way for both.
enum class Async { No, Yes };

// --- one asset, which becomes the operation's data ---
OperationPointer LoadResource(const ResourceReference& reference, Async async = Async::No);
OperationPointer UnloadResource(const ResourceReference& reference, Async async = Async::No);
// Answers with the asset itself, in the type that the reference promises. None, with an error in the log, when it can't
// be loaded or has another type.
template <class Reference, class Asset = typename Reference::RequiredType>
engine::Task<std::shared_ptr<Asset>> LoadRequired(Reference reference);
// The reference to the bundle that holds the asset. Its GUID is empty when no bundle does.
BundleReference CreateBundleReference(const ResourceReference& reference);

// --- a bundle, with everything that it depends on ---
OperationPointer LoadBundle(const BundleReference& reference);
OperationPointer UnloadBundle(const BundleReference& reference, Async async = Async::No);
bool IsBundleLoaded(const BundleReference& reference);
bool IsContainsAsset(const BundleReference& reference, const std::string& asset_guid);

// Null when the bundle is unknown or there is no library. In these cases the functions below throw `KeyError`.
const BundleBuildDetails* GetBundleDetails(const BundleReference& reference);
std::int32_t GetBundleFileSize(const BundleReference& reference);
enum class Dependencies { Included, LeftOut };
// Whether the bundle or one of its dependencies is downloaded rather than packaged with the game.
bool IsExternal(const BundleReference& reference, Dependencies dependencies = Dependencies::LeftOut);
// Whether the bundle can be loaded without a network.
bool IsCached(const BundleReference& reference, Dependencies dependencies);

void LogFailedLoad(const ResourceReference& reference, const std::type_info& required,
                   const core::tasks::TaskSourceResult& end);
template <class Reference, class Asset>
engine::Task<std::shared_ptr<Asset>> LoadRequired(Reference reference) {
    const OperationPointer loading = LoadResource(reference, Async::Yes);
    const auto end = co_await core::tasks::WaitDataTask(*loading);
    auto asset = std::dynamic_pointer_cast<Asset>(end.Result.template Object<engine::Asset>());
    if (!asset) LogFailedLoad(reference, typeid(Asset), end);
    co_return asset;
}

} // namespace bundles::references
