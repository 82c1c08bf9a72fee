/*
 * Turns commands for bundles and single assets into operations. It keeps one control for each
 * bundle GUID, one for each bundle with its dependencies, which points to the former, and one for
 * each asset, all made on first request. Loading an asset finds its bundle, loads that with its
 * dependencies if needed, and then takes the asset out of it. Loading a bundle directly first
 * records the library as its holder, and unloading starts by giving up that hold. Assets that the
 * packaged map lacks are learned from bundles as they load.
 */
#include "library/bundles/control/manager.h"

#include "engine/scene/world.h"
#include "library/core/runtime/texts.h"

namespace bundles::control {

using core::logging::IsError;
using core::tasks::OperationFactory;
using delivery::BundleBuildDetails;
using delivery::Outcome;

// ---- one asset

// The id that copies of the asset remember.
static std::int32_t InstanceIdOf(const engine::Asset& asset) {
    const auto* const pattern = dynamic_cast<const engine::scene::Template*>(&asset);
    return pattern ? pattern->Root()->InstanceId() : asset.InstanceId();
}

// The operation is kept to let callers join it while it runs. Once it has ended, the next call
// starts a new one, even after a success. The lambda copies the options, as the operation can
// outlive this call.
OperationPointer ResourceControl::Load(const ResourceOptions& options) {
    if (!load_ || !load_->IsProcess()) {
        load_ = std::make_shared<delivery::RoutineOperation>(
            "LoadResource", [this, options](Outcome& outcome) { return Load(options, outcome); });
        load_->Start();
    }
    return load_;
}

void ResourceControl::Trace(const char* event, const ResourceOptions& options, const std::string& reason) const {
    const auto trace = core::logging::IsTrace(logger_.get(), {}, "Resource");
    if (!trace) return;
    core::logging::LogBuilder line(trace);
    line.AddNode(event).AddNode("Asset", id_);
    if (!reason.empty()) line.AddNode("Reason", reason);
    const std::string bundle =
        bundle_.Root().GetInfo().ToString(this, references::BundleOperationStringFormat::NameGuidHash);
    line.AddNode("Bundle", bundle).AddNode("Parameters", options).Build();
}

// The options come by value, because a coroutine that waits could outlive a reference to the
// caller's object. Failures leave through `fail`, so that the outcome carries both GUIDs and the
// kind of error along with the text.
engine::Routine ResourceControl::Load(ResourceOptions options, Outcome& outcome) {
    const auto fail = [&](ResourceBundleOperationError error, std::string message) {
        const bool is_bundle_missing = error == ResourceBundleOperationError::LoadBundleError;
        Trace(is_bundle_missing ? "FailLoadPackage" : "FailLoadResource", options, message);
        outcome.Fail(
            engine::ToValue(ResourceBundleOperationResult{id_, bundle_.Root().Guid(), std::move(message), error}));
    };
    if (!bundle_.IsLoaded()) {
        Trace("StartLoadPackage", options);
        const OperationPointer loading = bundle_.Load();
        // Stopping the load of an asset stops the load of its bundle. An operation that has ended ignores it.
        const std::unique_ptr<core::tasks::IOperation, void (*)(core::tasks::IOperation*)> stop(
            loading.get(), [](core::tasks::IOperation* operation) { operation->Stop(); });
        const auto end = co_await core::tasks::WaitDataTask(*loading);
        if (!core::tasks::IsSuccess(end.Status))
            co_return fail(ResourceBundleOperationError::LoadBundleError, core::runtime::ToText(end.Result));
    }
    // Another caller that waited for the same bundle may have unloaded it already.
    if (!bundle_.IsLoaded()) co_return fail(ResourceBundleOperationError::BundleWasUnloaded, "BundleWasUnloaded");
    Trace("StartLoadResource", options);
    engine::assets::Bundle& resources = *bundle_.Root().GetResources();
    const std::shared_ptr<engine::Asset> asset = resources.Load(id_);
    // A missing asset and one of the wrong type are reported alike. Without `is_required_type`,
    // every type will do.
    if (!asset || (options.is_required_type && !options.is_required_type(*asset)))
        co_return fail(ResourceBundleOperationError::ResourceNotFound, "ResourceNotFound");
    Trace("CompleteProcessLoadResource", options);
    instance_id_ = InstanceIdOf(*asset);
    outcome.result = asset;
    if (!options.with_parts) co_return;
    // The list replaces the single asset as the result. That asset is still loaded on its own
    // first, for the check and the instance id above.
    const auto all = resources.LoadWithParts(id_);
    outcome.result = engine::List(all.begin(), all.end());
}

std::optional<std::int32_t> ResourceControl::Unload(const ResourceOptions& options) {
    if (bundle_.IsLoaded()) {
        Trace("StartUnloadResource", options);
        bundle_.Root().GetResources()->Unload(id_);
        Trace("CompleteUnloadResource", options);
    }
    // The id is handed out once, even if the bundle has gone in the meantime. A second call
    // without a load in between answers none, so that the removal is not announced twice.
    return std::exchange(instance_id_, {});
}

// ---- the library

BundleResourcesManager::BundleResourcesManager(LibraryParameters parameters)
    : library_(std::move(parameters)), background_loader_(library_, [this](const std::string& guid) {
          // `find` and not `[]`, as asking for an unknown GUID would leave a null control in the
          // map, and the next question would dereference it.
          const auto bundle = bundles_.find(guid);
          return bundle != bundles_.end() && bundle->second->GetBundleState() == LoadBundleState::WaitFetch;
      }) {}

std::shared_ptr<BundleResourcesManager> BundleResourcesManager::Build(LibraryParameters parameters) {
    const auto manager = std::make_shared<BundleResourcesManager>(std::move(parameters));
    manager->library_.fetch.RunInternalFetch();
    references::BundleResourcesManagerProvider::Init(manager);
    return manager;
}

// ---- one controller for each bundle

RuntimeBundleControl& BundleResourcesManager::GetBundleControlOnly(BundleOptions options) {
    options.include_dependencies = false;
    // A new GUID gets an empty entry here, which the second branch fills. Controls are held by
    // pointer, so the addresses that packs and lists of dependencies keep stay valid while the map
    // grows.
    auto& control = bundles_[options.id];
    if (control) {
        control->SetOptions(std::move(options));
    } else {
        control = std::make_shared<RuntimeBundleControl>(library_, std::move(options));
        // Subscribed only when the control is made, so that later requests for the same bundle add
        // no more listeners.
        loads_ += control->EventChangeState.Subscribe(
            [this, &bundle = *control](const PackageController&, DataAction command, TaskState state) {
                if (command == DataAction::LoadInMemory && core::tasks::IsSuccess(state)) RememberAssets(bundle);
            });
    }
    return *control;
}

void BundleResourcesManager::RememberAssets(const RuntimeBundleControl& bundle) {
    if (!bundle.IsLoaded()) return;
    // The packaged map wins, so only assets that it lacks are noted. If several bundles bring the
    // same one, the last to load counts. Entries stay after the bundle is unloaded, so that its
    // assets can still lead back to it.
    for (const std::string& asset : bundle.GetResources()->AssetGuids())
        if (!library_.assets_to_bundles.contains(asset)) newer_assets_to_bundles_[asset] = bundle.Guid();
}

void BundleResourcesManager::AddWithDependencies(BundleOptions options, std::vector<RuntimeBundleControl*>& all) {
    RuntimeBundleControl& control = GetBundleControlOnly(options);
    // Keeps each bundle in the list once, and ends the recursion when bundles depend on each other
    // in a circle. If A needs B and C, and B needs C, the list becomes A, B, C: C joins through B
    // and is skipped when A names it.
    if (std::ranges::find(all, &control) != all.end()) return;
    all.push_back(&control);
    if (const BundleBuildDetails* const details = GetBundleDetails(options.id))
        for (const std::string& guid : details->dependencies) {
            options.id = guid;
            AddWithDependencies(options, all);
        }
}

DependenciesBundleControl& BundleResourcesManager::GetBundleControlWithDependencies(const BundleOptions& options) {
    auto& control = bundles_with_dependencies_[options.id];
    // The list of dependencies is worked out once, which is enough as the manifest is constant.
    // Later requests renew the options of the root here, not those of the dependencies.
    if (control) {
        control->Root().SetOptions(options);
    } else {
        std::vector<RuntimeBundleControl*> all;
        AddWithDependencies(options, all);
        control = std::make_shared<DependenciesBundleControl>(library_, std::move(all));
    }
    return *control;
}

PackageController& BundleResourcesManager::GetBundleControl(const BundleOptions& options) {
    if (options.include_dependencies) return GetBundleControlWithDependencies(options);
    return GetBundleControlOnly(options);
}

bool BundleResourcesManager::IsBundleLoaded(const std::string& guid) const {
    const auto control = bundles_with_dependencies_.find(guid);
    return control != bundles_with_dependencies_.end() && control->second->IsLoaded();
}

// ---- bundles

static void RefuseNames(const BundleOptions& options) {
    // Controls are kept by GUID, so a name would be taken for the GUID of an unknown bundle.
    if (options.id_type == references::TypeId::Name) throw engine::ArgumentError("GetBundleGuidByName_" + options.id);
}

OperationPointer BundleResourcesManager::Guard(const BundleOptions& options, const PackageController& control,
                                               const OperationPointer& operation) {
    // Only a bundle that the manifest knows, that is not on the device yet and whose caller did
    // not ask for a background load goes through the background loader. The callers have already
    // given the command by now, as it is an argument of this call.
    const bool can_wait = options.load_background || control.IsPreloaded() || !GetBundleDetails(options.id);
    return can_wait ? operation : background_loader_.Run(options.id, operation);
}

OperationPointer BundleResourcesManager::PreLoadBundle(const BundleOptions& options) {
    RefuseNames(options);
    PackageController& control = GetBundleControl(options);
    return Guard(options, control, control.PreLoad());
}

OperationPointer BundleResourcesManager::LoadBundle(const BundleOptions& options) {
    RefuseNames(options);
    PackageController& control = GetBundleControl(options);
    // Without this hold `UnloadBundle` would refuse later. It is taken before the load starts, so
    // that the bundle counts as needed from the beginning.
    library_.holders.AddHoldingObject(this, options.id);
    return Guard(options, control, control.Load());
}

OperationPointer BundleResourcesManager::UnloadBundle(const BundleOptions& options) {
    RefuseNames(options);
    // Giving up the hold doubles as the check that there was one. A bundle without it gets the
    // failed operation below and is left as it is.
    if (library_.holders.RemoveHoldingObject(this, options.id)) return GetBundleControl(options).Unload();
    return OperationFactory().CreateCompleteOperation(
        false, "Don't unload bundle " + options.id + " which not loaded manually");
}

DependenciesBundleControl* BundleResourcesManager::GetBundle(const std::string& guid, IfMissing if_missing) {
    if (if_missing == IfMissing::Null && !bundles_with_dependencies_.contains(guid)) return nullptr;
    return &GetBundleControlWithDependencies({.id = guid, .include_dependencies = true});
}

std::shared_ptr<BundlePackControl> BundleResourcesManager::CreateBundlePack(std::string name,
                                                                            const std::vector<std::string>& guids,
                                                                            BundleOptions options) {
    std::vector<DependenciesBundleControl*> bundles;
    for (const std::string& guid : guids) {
        // All bundles share these options apart from the id. A GUID given twice counts once: A, B,
        // A makes a pack of A and B. The id left from the last round does no harm, as the pack
        // reads only `load_background` from them.
        options.id = guid;
        auto* const bundle = &GetBundleControlWithDependencies(options);
        if (std::ranges::find(bundles, bundle) == bundles.end()) bundles.push_back(bundle);
    }
    return std::make_shared<BundlePackControl>(std::move(name), std::move(bundles), std::move(options), *this,
                                               library_);
}

// ---- assets

ResourceControl* BundleResourcesManager::GetResourceControl(const std::string& asset_guid) {
    if (asset_guid.empty()) return nullptr;
    // Every call for an asset must reach the same control, or else loads would not be joined and
    // `Unload` would not find the instance id that `Load` noted.
    if (const auto known = resources_.find(asset_guid); known != resources_.end()) return known->second.get();
    std::string bundle = GetMainBundleByAssetGuid(asset_guid);
    if (bundle.empty()) bundle = FindAmongLoaded(asset_guid);
    // A miss is not stored, so a later call can succeed once a bundle that brings the asset has
    // been loaded.
    if (bundle.empty()) return nullptr;
    auto& bundle_control = GetBundleControlWithDependencies({.id = bundle});
    return (resources_[asset_guid] = std::make_unique<ResourceControl>(bundle_control, asset_guid, library_.logger))
        .get();
}

std::string BundleResourcesManager::FindAmongLoaded(const std::string& asset_guid) const {
    const auto log = [&](const core::logging::LoggerFacade& logger, const char* after) {
        logger.Log("Not exist bundle for asset(" + asset_guid + ")" + after);
    };
    log(core::logging::IsWarn(library_.logger.get(), this, "GetResourceControl"), ". TryGet info from loaded bundles.");
    const auto known = newer_assets_to_bundles_.find(asset_guid);
    if (known != newer_assets_to_bundles_.end()) return known->second;
    log(IsError(library_.logger.get(), this, "GetResourceControl"), "");
    return {};
}

OperationPointer BundleResourcesManager::LoadResource(const ResourceOptions& options) {
    ResourceControl* const control = GetResourceControl(options.id);
    // Null, and not a failed operation, when no bundle is known for the asset, so callers must
    // check before they wait.
    return control ? control->Load(options) : nullptr;
}

OperationPointer BundleResourcesManager::UnloadResource(const ResourceOptions& options) {
    ResourceControl* const control = GetResourceControl(options.id);
    if (!control) return nullptr;
    // Listeners hear of the removal only if this control had loaded the asset. The operation
    // succeeds either way.
    if (const auto instance_id = control->Unload(options)) OnRemoveAsset.RaiseToEach(options.id, *instance_id);
    return OperationFactory().CreateCompleteOperation(true, {});
}

// ---- questions about bundles and assets

std::string BundleResourcesManager::GetMainBundleByAssetGuid(const std::string& asset_guid) const {
    const auto known = library_.assets_to_bundles.find(asset_guid);
    if (known != library_.assets_to_bundles.end()) return known->second;
    IsError(library_.logger.get(), this, "GetMainBundleByAssetGuid")
        .Log("Asset(" + asset_guid + ") not contains in bundle");
    return {};
}

const BundleBuildDetails* BundleResourcesManager::GetBundleDetails(const std::string& guid) const {
    return library_.manifest.GetByGuid(guid);
}

bool BundleResourcesManager::IsCached(const BundleBuildDetails& bundle) const {
    // The cache is asked by hash and not by GUID, so a build of the same bundle with another hash
    // is a different entry.
    return library_.cache.IsCached(bundle.hash);
}

} // namespace bundles::control
