/*
 * Carries the requests and questions of references to the bundle library. The manager is looked up
 * anew for each use and not kept, since it may be gone by the next call. Loading and unloading go
 * through one helper that turns a missing manager or a null answer into a failed operation.
 * Questions about a bundle either answer null or false without a manager, or throw, depending on
 * whether they go through `GetDetails`.
 */
#include "library/bundles/references/loading.h"

#include "engine/base/errors.h"
#include "library/core/runtime/texts.h"

namespace bundles::references {
namespace {

std::shared_ptr<IBundleResourcesManager> Manager() { return BundleResourcesManagerProvider::Manager(); }

// Callers can wait on the result without a null check: a refused request comes back as an
// operation that has already failed, with a reason such as "LoadBundle(abc): object not exist".
// `Options` has to be named at the call, because it can't be deduced from a braced list.
template <class Options>
OperationPointer Ask(std::string_view name, const Options& options,
                     OperationPointer (IBundleResourcesManager::*operation)(const Options&)) {
    const auto manager = Manager();
    if (manager)
        if (auto answer = ((*manager).*operation)(options)) return answer;
    const std::string reason =
        std::string(name) + "(" + options.id + "): " + (manager ? "object not exist" : "module not init");
    return core::tasks::OperationFactory().CreateCompleteOperation(false, reason);
}

// The result is no copy, and the hold on the manager ends with this call, so use the reference at
// once and don't store it.
const BundleBuildDetails& GetDetails(const std::string& guid) {
    const auto manager = Manager();
    if (!manager)
        throw engine::KeyError(
            "[GetDetails] Module not init or not exist build manifest. Try 'Build for current target or simulation' "
            "before.");
    const BundleBuildDetails* details = manager->GetBundleDetails(guid);
    if (!details)
        throw engine::KeyError("[GetDetails] Not exist bundle(" + guid +
                               ") in build manifest. Try 'Build for current target or simulation' before.");
    return *details;
}

// Whether the test holds for the bundle and, if asked for, for all its dependencies.
bool Holds(const BundleReference& reference, Dependencies dependencies, bool (*test)(const BundleBuildDetails&)) {
    // Only the bundle's own list of dependencies is walked, not the lists of those dependencies.
    // The walk stops at the first bundle that fails the test, so an unknown GUID throws only if it
    // is reached.
    const BundleBuildDetails& bundle = GetDetails(reference.Guid());
    return test(bundle) &&
           (dependencies == Dependencies::LeftOut ||
            std::ranges::all_of(bundle.dependencies, [&](const std::string& guid) { return test(GetDetails(guid)); }));
}
bool IsPackaged(const BundleBuildDetails& bundle) { return !bundle.IsExternal(); }
// Relies on `GetDetails` having just found the manager, since `Holds` passes only details that
// came from there.
bool IsOnDevice(const BundleBuildDetails& bundle) { return IsPackaged(bundle) || Manager()->IsCached(bundle); }

} // namespace

OperationPointer LoadResource(const ResourceReference& reference, Async async) {
    return Ask<ResourceOptions>("LoadResource",
                                {.id = reference.Guid(),
                                 .is_required_type = reference.is_required_type,
                                 .async_operation = async == Async::Yes},
                                &IBundleResourcesManager::LoadResource);
}
OperationPointer UnloadResource(const ResourceReference& reference, Async async) {
    // Unloading sets no type test; the GUID alone picks the asset.
    return Ask<ResourceOptions>("UnloadResource", {.id = reference.Guid(), .async_operation = async == Async::Yes},
                                &IBundleResourcesManager::UnloadResource);
}
// A load that succeeded can only be reported here because the asset has the wrong type, so the
// required type is named instead of the operation's result.
void LogFailedLoad(const ResourceReference& reference, const std::type_info& required,
                   const core::tasks::TaskSourceResult& end) {
    engine::LogError("references.LoadRequired",
                     "Resource loading error: " + reference.Guid() + ": " +
                         (core::tasks::IsSuccess(end.Status) ? "it is no " + engine::NameOf(required)
                                                             : core::runtime::ToText(end.Result)));
}
BundleReference CreateBundleReference(const ResourceReference& reference) {
    return BundleReference(reference.BundleGuid());
}

OperationPointer LoadBundle(const BundleReference& reference) {
    return Ask<BundleOptions>("LoadBundle", {.id = reference.Guid(), .include_dependencies = true},
                              &IBundleResourcesManager::LoadBundle);
}
// Asks for the dependencies just as `LoadBundle` does, so that both requests cover the same
// bundles.
OperationPointer UnloadBundle(const BundleReference& reference, Async async) {
    return Ask<BundleOptions>("UnloadBundle",
                              {.id = reference.Guid(), .include_dependencies = true, .async_op = async == Async::Yes},
                              &IBundleResourcesManager::UnloadBundle);
}
// Empty GUIDs are sorted out first. An asset that is in no bundle yields an empty string, which
// would otherwise equal the GUID of an empty reference, and asking for it would log an error.
bool IsContainsAsset(const BundleReference& reference, const std::string& asset_guid) {
    const auto manager = Manager();
    return manager && !reference.Guid().empty() && !asset_guid.empty() &&
           manager->GetMainBundleByAssetGuid(asset_guid) == reference.Guid();
}

// Unlike `GetDetails`, this doesn't throw, so it suits callers that only want to know whether the
// bundle exists.
const BundleBuildDetails* GetBundleDetails(const BundleReference& reference) {
    const auto manager = Manager();
    return manager ? manager->GetBundleDetails(reference.Guid()) : nullptr;
}
bool IsBundleLoaded(const BundleReference& reference) {
    const auto manager = Manager();
    return manager && manager->IsBundleLoaded(reference.Guid());
}
std::int32_t GetBundleFileSize(const BundleReference& reference) { return GetDetails(reference.Guid()).file_size; }
// True as soon as one of the tested bundles is not packaged. A packaged bundle with one external
// dependency gives false with `Dependencies::LeftOut` and true otherwise.
bool IsExternal(const BundleReference& reference, Dependencies dependencies) {
    return !Holds(reference, dependencies, IsPackaged);
}
// An empty reference is simply not cached, while a GUID that the manifest lacks still throws.
bool IsCached(const BundleReference& reference, Dependencies dependencies) {
    return !reference.Guid().empty() && Holds(reference, dependencies, IsOnDevice);
}

} // namespace bundles::references
