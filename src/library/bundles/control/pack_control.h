// A pack: several bundles that are loaded and unloaded together, under one name.
#pragma once

#include "library/bundles/control/bundle_control.h"
#include "library/core/runtime/timers.h"

namespace bundles::control {

class BundleResourcesManager;

// The common progress of several bundles.
class PackagesProgress {
public:
    explicit PackagesProgress(std::vector<const RuntimeBundleControl*> bundles) : bundles_(std::move(bundles)) {}

    // The mean progress of all bundles, from 0 to 1.
    float GetProgress() const;
    std::int64_t GetFullSizeInBytes() const;
    std::int64_t GetLoadSizeInBytes() const;
    // Calls the listener a few times a second while the progress or the number of loaded bytes changes.
    [[nodiscard]] engine::Subscription OnChange(std::function<void()> listener) {
        return changes_.AddListener(std::move(listener));
    }

private:
    const std::vector<const RuntimeBundleControl*> bundles_;
    core::runtime::ChangeDetectorOnFrameLoop<std::pair<float, std::int64_t>> changes_{
        [this] { return std::pair(GetProgress(), GetLoadSizeInBytes()); }};
};

// Loads the bundles that it was made of and nothing else. A bundle stays loaded as long as any pack has it; packs
// are known by their names, so that another pack of the same name can unload what this one has loaded.
class BundlePackControl final : public PackageController {
public:
    BundlePackControl(std::string name, std::vector<DependenciesBundleControl*> bundles, BundleOptions options,
                      BundleResourcesManager& manager, Library& library);

    bool IsPreloaded() const override { return std::ranges::all_of(bundles_, &PackageController::IsPreloaded); }
    bool IsLoaded() const override { return std::ranges::all_of(bundles_, &PackageController::IsLoaded); }
    PackagesProgress& GetLoadProgress() { return progress_; }
    std::string ToString() const override;

private:
    OperationPointer CreatePreLoadPackageOperation() override;
    OperationPointer CreateLoadPackageOperation() override;
    OperationPointer CreateUnloadPackageOperation() override;
    OperationPointer CreateRemovePackageOperation() override { return LeaveOnDevice(" for (" + name_ + ")"); }
    const char* GetTag() const override { return "BundlePack"; }
    OperationPointer ForAll(const char* name,
                            OperationPointer (BundleResourcesManager::*command)(const BundleOptions&));

    const std::string name_;
    const std::vector<DependenciesBundleControl*> bundles_;
    const BundleOptions options_;
    BundleResourcesManager& manager_;
    Library& library_;
    PackagesProgress progress_;
};

} // namespace bundles::control
