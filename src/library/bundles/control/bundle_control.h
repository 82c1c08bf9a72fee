// One bundle, alone and with everything that it needs.
#pragma once

#include "library/bundles/control/library.h"
#include "library/bundles/control/package_controller.h"
#include "library/bundles/delivery/download.h"

namespace bundles::control {

using references::BundleOptions;

class RuntimeBundleControl final : public PackageController {
public:
    RuntimeBundleControl(Library& library, BundleOptions options);

    const std::string& Guid() const { return options_.id; }
    const BundleOptions& GetOptions() const { return options_; }
    // The bundle stays the same, and who once had time for the download keeps it.
    void SetOptions(BundleOptions options);

    // Whether it can be loaded without a network.
    bool IsPreloaded() const override;
    bool IsLoaded() const override { return bool(resources_); }
    // Null as long as it is not loaded.
    const std::shared_ptr<engine::assets::Bundle>& GetResources() const { return resources_; }
    // Its next step depends on the server's list of addresses.
    bool IsWaitingForFetch() const { return is_waiting_for_fetch_; }

    std::int64_t GetFullSizeInBytes() const { return details_ ? details_->file_size : 0; }
    // From 0 to 1.
    float GetProgress() const;

private:
    OperationPointer CreatePreLoadPackageOperation() override;
    OperationPointer CreateLoadPackageOperation() override;
    OperationPointer CreateUnloadPackageOperation() override;
    OperationPointer CreateRemovePackageOperation() override;
    std::string Name() const override;

    OperationPointer Run(const char* name, engine::Routine (RuntimeBundleControl::*steps)(delivery::Outcome&));
    engine::Subscription TellErrorsOf(engine::Event<const std::string&>& tries);

    engine::Routine BringToDevice(delivery::Outcome& outcome);
    engine::Routine FindAddresses(delivery::Outcome& outcome);
    engine::Routine Download(std::vector<std::string> addresses, delivery::Outcome& outcome);
    engine::Routine BringToMemory(delivery::Outcome& outcome);

    Library& library_;
    BundleOptions options_;
    // Null when the build does not know it.
    const delivery::BundleBuildDetails* const details_;
    LoadQueue& queue_;
    std::weak_ptr<const delivery::BundleDownload> download_;
    std::shared_ptr<engine::assets::Bundle> resources_;
    bool is_waiting_for_fetch_ = false;
};

// Loads all together, and unloads what nobody else needs.
class DependenciesBundleControl final : public PackageController {
public:
    // The bundle itself first.
    DependenciesBundleControl(Library& library, std::vector<RuntimeBundleControl*> all)
        : PackageController(library.logger), library_(library), all_(std::move(all)) {}

    RuntimeBundleControl& Root() const { return *all_.front(); }
    const std::vector<RuntimeBundleControl*>& All() const { return all_; }

    bool IsPreloaded() const override { return std::ranges::all_of(all_, &RuntimeBundleControl::IsPreloaded); }
    bool IsLoaded() const override { return std::ranges::all_of(all_, &RuntimeBundleControl::IsLoaded); }

private:
    OperationPointer CreatePreLoadPackageOperation() override;
    OperationPointer CreateLoadPackageOperation() override;
    OperationPointer CreateUnloadPackageOperation() override;
    std::string Name() const override { return Root().Guid(); }

    Library& library_;
    const std::vector<RuntimeBundleControl*> all_;
};

} // namespace bundles::control
