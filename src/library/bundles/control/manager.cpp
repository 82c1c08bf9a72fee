#include "library/bundles/control/manager.h"

#include "engine/scene/world.h"
#include "library/core/app/texts.h"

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

OperationPointer ResourceControl::Load() {
    if (!load_ || !load_->IsProcess()) {
        load_ = std::make_shared<delivery::RoutineOperation>("LoadResource",
                                                             [this](Outcome& outcome) { return Load(outcome); });
        load_->Start();
    }
    return load_;
}

void ResourceControl::Trace(const char* event, const std::string& reason) const {
    const auto trace = core::logging::IsTrace(logger_.get(), {}, "Resource");
    if (!trace) return;
    core::logging::LogBuilder line(trace);
    line.AddNode(event).AddNode("Asset", id_);
    if (!reason.empty()) line.AddNode("Reason", reason);
    line.AddNode("Bundle", bundle_.Root()).Build();
}

engine::Routine ResourceControl::Load(Outcome& outcome) {
    const auto fail = [&](ResourceBundleOperationError error, std::string message) {
        Trace(error == ResourceBundleOperationError::LoadBundleError ? "FailLoadPackage" : "FailLoadResource", message);
        outcome.Fail(
            engine::ToValue(ResourceBundleOperationResult{id_, bundle_.Root().Guid(), std::move(message), error}));
    };
    if (!bundle_.IsLoaded()) {
        Trace("StartLoadPackage");
        const OperationPointer loading = bundle_.Load();
        // Who stops this load stops that of the bundle; one that has ended does not mind.
        const std::unique_ptr<core::tasks::IOperation, void (*)(core::tasks::IOperation*)> stop(
            loading.get(), [](core::tasks::IOperation* operation) { operation->Stop(); });
        const auto end = co_await core::tasks::WaitDataTask(*loading);
        if (!core::tasks::IsSuccess(end.Status))
            co_return fail(ResourceBundleOperationError::LoadBundleError, core::app::ToText(end.Result));
    }
    Trace("StartLoadResource");
    const std::shared_ptr<engine::Asset> asset = bundle_.Root().GetResources()->Load(id_);
    if (!asset) co_return fail(ResourceBundleOperationError::ResourceNotFound, "ResourceNotFound");
    Trace("CompleteProcessLoadResource");
    instance_id_ = InstanceIdOf(*asset);
    outcome.result = asset;
}

std::optional<std::int32_t> ResourceControl::Unload() {
    if (bundle_.IsLoaded()) {
        Trace("StartUnloadResource");
        bundle_.Root().GetResources()->Unload(id_);
        Trace("CompleteUnloadResource");
    }
    return std::exchange(instance_id_, {});
}

// ---- the library

BundleResourcesManager::BundleResourcesManager(LibraryParameters parameters)
    : library_(std::move(parameters)), background_loader_(library_, [this](const std::string& guid) {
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

RuntimeBundleControl& BundleResourcesManager::GetBundleControlOnly(const BundleOptions& options) {
    auto& control = bundles_[options.id];
    if (control)
        control->SetOptions(options);
    else
        control = std::make_unique<RuntimeBundleControl>(library_, options);
    return *control;
}

void BundleResourcesManager::AddWithDependencies(BundleOptions options, std::vector<RuntimeBundleControl*>& all) {
    RuntimeBundleControl& control = GetBundleControlOnly(options);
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
    if (control) {
        control->Root().SetOptions(options);
    } else {
        std::vector<RuntimeBundleControl*> all;
        AddWithDependencies(options, all);
        control = std::make_unique<DependenciesBundleControl>(library_, std::move(all));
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

OperationPointer BundleResourcesManager::Guard(const BundleOptions& options, const PackageController& control,
                                               const OperationPointer& operation) {
    const bool can_wait = options.load_background || control.IsPreloaded() || !operation->IsProcess();
    return can_wait ? operation : background_loader_.Run(options.id, operation);
}

OperationPointer BundleResourcesManager::PreLoadBundle(const BundleOptions& options) {
    PackageController& control = GetBundleControl(options);
    return Guard(options, control, control.PreLoad());
}

OperationPointer BundleResourcesManager::LoadBundle(const BundleOptions& options) {
    PackageController& control = GetBundleControl(options);
    library_.holders.AddHoldingObject(this, options.id);
    return Guard(options, control, control.Load());
}

OperationPointer BundleResourcesManager::UnloadBundle(const BundleOptions& options) {
    if (library_.holders.RemoveHoldingObject(this, options.id)) return GetBundleControl(options).Unload();
    return OperationFactory().CreateCompleteOperation(
        false, "Don't unload bundle " + options.id + " which not loaded manually");
}

std::shared_ptr<BundlePackControl> BundleResourcesManager::CreateBundlePack(std::string name,
                                                                            const std::vector<std::string>& guids,
                                                                            BundleOptions options) {
    std::vector<DependenciesBundleControl*> bundles;
    for (const std::string& guid : guids) {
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
    if (const auto known = resources_.find(asset_guid); known != resources_.end()) return known->second.get();
    std::string bundle = GetMainBundleByAssetGuid(asset_guid);
    if (bundle.empty()) bundle = FindAmongLoaded(asset_guid);
    if (bundle.empty()) return nullptr;
    auto& bundle_control = GetBundleControlWithDependencies({.id = bundle});
    return (resources_[asset_guid] = std::make_unique<ResourceControl>(bundle_control, asset_guid, library_.logger))
        .get();
}

// The list of assets came with the program; a bundle that was made later may bring new ones.
std::string BundleResourcesManager::FindAmongLoaded(const std::string& asset_guid) const {
    const auto log = [&](const core::logging::LoggerFacade& logger, const char* after) {
        logger.Log("Not exist bundle for asset(" + asset_guid + ")" + after);
    };
    log(core::logging::IsWarn(library_.logger.get(), this, "GetResourceControl"), ". TryGet info from loaded bundles.");
    for (const auto& [guid, bundle] : bundles_)
        if (bundle->IsLoaded() && std::ranges::count(bundle->GetResources()->AssetGuids(), asset_guid) > 0) return guid;
    log(IsError(library_.logger.get(), this, "GetResourceControl"), "");
    return {};
}

OperationPointer BundleResourcesManager::LoadResource(const ResourceOptions& options) {
    ResourceControl* const control = GetResourceControl(options.id);
    return control ? control->Load() : nullptr;
}

OperationPointer BundleResourcesManager::UnloadResource(const ResourceOptions& options) {
    ResourceControl* const control = GetResourceControl(options.id);
    if (!control) return nullptr;
    if (const auto instance_id = control->Unload()) OnRemoveAsset.RaiseToEach(options.id, *instance_id);
    return OperationFactory().CreateCompleteOperation(true, {});
}

// ---- what is known of them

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
    return library_.cache.IsCached(bundle.hash);
}

} // namespace bundles::control
