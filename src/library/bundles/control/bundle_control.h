// One bundle, alone and with everything that it needs.
#pragma once

#include "library/bundles/control/library.h"
#include "library/bundles/control/package_controller.h"

namespace bundles::control {

using references::BundleOptions;

// What a bundle waits for, or what is being done with it. `WaitCache` never occurs, as the cache is always ready.
NAMED_ENUM(LoadBundleState, std::int32_t, None, WaitFetch, WaitQueue, WaitCache, PreLoadRequest, LoadRequest, Unload,
           Remove)

// What has failed: the download of a bundle, or the request for the addresses to download it from.
NAMED_ENUM(TypeBundleError, std::int32_t, Request, Fetch, Other)

class RuntimeBundleControl final : public PackageController {
public:
    RuntimeBundleControl(Library& library, BundleOptions options);

    const std::string& Guid() const { return options_.id; }
    const delivery::BundleBuildDetails& GetInfo() const { return details_; }
    const BundleOptions& GetOptions() const { return options_; }
    // For the next load of the same bundle. A download that was once allowed to wait for a connection still may.
    void SetOptions(BundleOptions options);

    // Whether it can be loaded without a network.
    bool IsPreloaded() const override;
    bool IsLoaded() const override { return bool(resources_); }
    // Null as long as it is not loaded.
    const std::shared_ptr<engine::assets::Bundle>& GetResources() const { return resources_; }
    LoadBundleState GetBundleState() const { return state_; }

    std::int64_t GetFullSizeInBytes() const { return details_.file_size; }
    // From 0 to 1.
    float GetProgress() const;
    std::string ToString() const override { return ToString(*this); }
    // The text by which another package, such as a pack of one bundle, names this bundle in the log.
    std::string ToString(const PackageController& package) const;

private:
    OperationPointer CreatePreLoadPackageOperation() override;
    OperationPointer CreateLoadPackageOperation() override;
    OperationPointer CreateUnloadPackageOperation() override;
    OperationPointer CreateRemovePackageOperation() override;
    void OnWorkEnded() override { state_ = LoadBundleState::None; }

    std::string NameInReasons() const;
    void Enter(LoadBundleState state, const char* step);
    OperationPointer Run(const char* name, engine::Routine (RuntimeBundleControl::*steps)(delivery::Outcome&));
    engine::Subscription TellErrorsOf(engine::Event<const std::string&>& tries, TypeBundleError type);

    engine::Routine BringToDevice(delivery::Outcome& outcome);
    engine::Routine FindAddresses(delivery::Outcome& outcome);
    engine::Routine Download(std::vector<std::string> addresses, delivery::Outcome& outcome);
    engine::Routine BringToMemory(delivery::Outcome& outcome);

    Library& library_;
    BundleOptions options_;
    // Holds only the GUID when the build manifest lacks this bundle.
    const delivery::BundleBuildDetails details_;
    const bool is_in_build_;
    LoadQueue& queue_;
    std::weak_ptr<const delivery::IBundleDownload> download_;
    std::shared_ptr<engine::assets::Bundle> resources_;
    LoadBundleState state_ = LoadBundleState::None;
};

// A failed try to bring a bundle to the device.
struct BundleError {
    TypeBundleError type = TypeBundleError::Other;
    const RuntimeBundleControl& bundle;
    std::string error;
    const std::string& Guid() const { return bundle.Guid(); }
};

// Loads a bundle together with its dependencies, and unloads those of them that nobody else needs.
class DependenciesBundleControl final : public PackageController {
public:
    // The bundle itself first.
    DependenciesBundleControl(Library& library, std::vector<RuntimeBundleControl*> all)
        : PackageController(library.logger), library_(library), all_(std::move(all)) {}

    RuntimeBundleControl& Root() const { return *all_.front(); }
    const std::vector<RuntimeBundleControl*>& All() const { return all_; }

    bool IsPreloaded() const override { return std::ranges::all_of(all_, &RuntimeBundleControl::IsPreloaded); }
    bool IsLoaded() const override { return std::ranges::all_of(all_, &RuntimeBundleControl::IsLoaded); }
    std::string ToString() const override { return Root().ToString(*this); }

private:
    OperationPointer CreatePreLoadPackageOperation() override;
    OperationPointer CreateLoadPackageOperation() override;
    OperationPointer CreateUnloadPackageOperation() override;
    OperationPointer ForAll(const char* name, OperationPointer (PackageController::*command)());

    Library& library_;
    const std::vector<RuntimeBundleControl*> all_;
};

} // namespace bundles::control
