// The bundle library as its host has it. Everybody else reaches it through references.
//
//     const auto library = BundleResourcesManager::Build({.assets = assets, .server = server});
//     co_await core::tasks::WaitTask(*library->CreateBundlePack("start", guids, {})->Load());
#pragma once

#include "library/bundles/control/background_loader.h"
#include "library/bundles/control/pack_control.h"

namespace bundles::control {

using references::ResourceOptions;

NAMED_ENUM(ResourceBundleOperationError, std::int32_t, None, BundleWasUnloaded, ResourceNotFound, GuidIsEmpty,
           TypeIsNull, LoadBundleError, Unknown)
// Why an asset could not be loaded.
struct ResourceBundleOperationResult {
    std::string asset_guid, bundle_guid, error_message;
    ResourceBundleOperationError error = ResourceBundleOperationError::ResourceNotFound;
    static void Describe(auto& type) {
        type.Field("AssetGuid", &ResourceBundleOperationResult::asset_guid);
        type.Field("BundleGuid", &ResourceBundleOperationResult::bundle_guid);
        type.Field("ErrorMessage", &ResourceBundleOperationResult::error_message);
        type.Field("Error", &ResourceBundleOperationResult::error);
    }
};

// One asset, with the bundle that it comes from.
class ResourceControl {
public:
    ResourceControl(DependenciesBundleControl& bundle, std::string id, Logger logger)
        : bundle_(bundle), id_(std::move(id)), logger_(std::move(logger)) {}

    // Joins the load that is already running, if any, even when that has other options.
    OperationPointer Load(const ResourceOptions& options);
    // Answers the instance id of the unloaded asset; none when this control had not loaded it.
    std::optional<std::int32_t> Unload(const ResourceOptions& options);

private:
    engine::Routine Load(ResourceOptions options, delivery::Outcome& outcome);
    void Trace(const char* event, const ResourceOptions& options, const std::string& reason = {}) const;

    DependenciesBundleControl& bundle_;
    const std::string id_;
    const Logger logger_;
    std::shared_ptr<delivery::RoutineOperation> load_;
    std::optional<std::int32_t> instance_id_;
};

class BundleResourcesManager final : public references::IBundleResourcesManager {
public:
    // References find the newest library that still lives.
    static std::shared_ptr<BundleResourcesManager> Build(LibraryParameters parameters);
    explicit BundleResourcesManager(LibraryParameters parameters);

    delivery::BundleFetchController& GetFetchController() { return library_.fetch; }

    // --- bundles ---
    OperationPointer PreLoadBundle(const BundleOptions& options);
    OperationPointer LoadBundle(const BundleOptions& options) override;
    // Unloads only a bundle that was loaded by `LoadBundle` and that nobody else needs.
    OperationPointer UnloadBundle(const BundleOptions& options) override;
    // A bundle with its dependencies, to watch it. Unless `IfMissing` says otherwise, null for one that nobody has
    // asked for yet.
    enum class IfMissing { Null, Create };
    DependenciesBundleControl* GetBundle(const std::string& guid, IfMissing if_missing = IfMissing::Null);
    std::shared_ptr<BundlePackControl> CreateBundlePack(std::string name, const std::vector<std::string>& guids,
                                                        BundleOptions options);
    // Raised whenever a try to download a bundle fails. More tries may follow.
    engine::Event<const BundleError&>& OnErrorTryingAttemptBundleOperation() {
        return library_.OnErrorTryingAttemptBundleOperation;
    }

    // --- assets ---
    OperationPointer LoadResource(const ResourceOptions& options) override;
    OperationPointer UnloadResource(const ResourceOptions& options) override;

    // --- questions about bundles and assets ---
    std::string GetMainBundleByAssetGuid(const std::string& asset_guid) const override;
    const delivery::BundleBuildDetails* GetBundleDetails(const std::string& guid) const override;
    bool IsCached(const delivery::BundleBuildDetails& bundle) const override;
    bool IsBundleLoaded(const std::string& guid) const override;

private:
    RuntimeBundleControl& GetBundleControlOnly(BundleOptions options);
    void RememberAssets(const RuntimeBundleControl& bundle);
    DependenciesBundleControl& GetBundleControlWithDependencies(const BundleOptions& options);
    PackageController& GetBundleControl(const BundleOptions& options);
    void AddWithDependencies(BundleOptions options, std::vector<RuntimeBundleControl*>& all);
    OperationPointer Guard(const BundleOptions& options, const PackageController& control,
                           const OperationPointer& operation);
    ResourceControl* GetResourceControl(const std::string& asset_guid);
    std::string FindAmongLoaded(const std::string& asset_guid) const;

    Library library_;
    std::map<std::string, std::shared_ptr<RuntimeBundleControl>> bundles_;
    std::map<std::string, std::shared_ptr<DependenciesBundleControl>> bundles_with_dependencies_;
    std::map<std::string, std::unique_ptr<ResourceControl>> resources_;
    // Assets that the list packaged with the program lacks, as bundles that were built later may bring new ones.
    delivery::AssetsToBundlesMap newer_assets_to_bundles_;
    engine::Subscriptions loads_;
    BundleBackgroundLoader background_loader_;
};

} // namespace bundles::control
