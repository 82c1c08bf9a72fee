#include "library/bundles/control/pack_control.h"

#include "library/bundles/control/manager.h"

namespace bundles::control {

using core::tasks::Begin;
using core::tasks::OperationFactory;
using core::tasks::Operations;

// ---- progress

float PackagesProgress::GetProgress() const {
    float sum = 0;
    for (const RuntimeBundleControl* const bundle : bundles_) sum += bundle->GetProgress();
    return bundles_.empty() ? 0 : sum / float(bundles_.size());
}

std::int64_t PackagesProgress::GetFullSizeInBytes() const {
    std::int64_t sum = 0;
    for (const RuntimeBundleControl* const bundle : bundles_) sum += bundle->GetFullSizeInBytes();
    return sum;
}

std::int64_t PackagesProgress::GetLoadSizeInBytes() const {
    std::int64_t sum = 0;
    for (const RuntimeBundleControl* const bundle : bundles_)
        sum += std::int64_t(double(bundle->GetProgress()) * double(bundle->GetFullSizeInBytes()));
    return sum;
}

// ---- the pack

// Each once, also when several need it.
static std::vector<const RuntimeBundleControl*> AllBundlesOf(const std::vector<DependenciesBundleControl*>& bundles) {
    std::vector<const RuntimeBundleControl*> all;
    for (const DependenciesBundleControl* const bundle : bundles)
        for (const RuntimeBundleControl* const each : bundle->All())
            if (std::ranges::find(all, each) == all.end()) all.push_back(each);
    return all;
}

BundlePackControl::BundlePackControl(std::string name, std::vector<DependenciesBundleControl*> bundles,
                                     BundleOptions options, BundleResourcesManager& manager, Library& library)
    : PackageController(library.logger),
      name_(std::move(name)),
      bundles_(std::move(bundles)),
      options_(std::move(options)),
      manager_(manager),
      library_(library),
      progress_(AllBundlesOf(bundles_)) {}

BundleOptions BundlePackControl::OptionsOf(const DependenciesBundleControl& bundle) const {
    BundleOptions options = bundle.Root().GetOptions();
    options.include_dependencies = false;
    options.load_background = options_.load_background;
    return options;
}

OperationPointer BundlePackControl::CreatePreLoadPackageOperation() {
    Operations preloads;
    for (const auto* const bundle : bundles_) preloads.push_back(manager_.PreLoadBundle(OptionsOf(*bundle)));
    return OperationFactory().CreateGroupOperation(std::move(preloads), Begin::Now, {}, "[" + name_ + "] PreLoad");
}

OperationPointer BundlePackControl::CreateLoadPackageOperation() {
    Operations loads;
    for (const auto* const bundle : bundles_) {
        library_.holders.AddHoldingObject(name_, bundle->Root().Guid());
        loads.push_back(manager_.LoadBundle(OptionsOf(*bundle)));
    }
    return OperationFactory().CreateGroupOperation(std::move(loads), Begin::Now, {}, "[" + name_ + "] Load");
}

OperationPointer BundlePackControl::CreateUnloadPackageOperation() {
    library_.holders.RemoveAllHoldingObjects(name_);
    Operations unloads;
    // What others still need refuses, and stays.
    for (const auto* const bundle : bundles_)
        if (auto unload = manager_.UnloadBundle(OptionsOf(*bundle)); !unload->IsFailed())
            unloads.push_back(std::move(unload));
    return OperationFactory().CreateGroupOperation(std::move(unloads), Begin::Now, {}, "[" + name_ + "] Unload");
}

} // namespace bundles::control
