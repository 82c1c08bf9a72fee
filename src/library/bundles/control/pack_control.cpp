/*
 * Carries out the commands of a pack by giving each of its bundles to the manager and joining the
 * resulting operations into one group. The pack also holds its bundles under its own name, from
 * before a load until an unload. Its progress is computed on demand from the controls of its
 * bundles and their dependencies, and nothing is added up in between.
 */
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
    // Each bundle weighs the same, whatever its size: 1, 0.5 and 0 give 0.5. An empty pack answers
    // 0 instead of dividing by zero.
    return bundles_.empty() ? 0 : sum / float(bundles_.size());
}

std::int64_t PackagesProgress::GetFullSizeInBytes() const {
    std::int64_t sum = 0;
    for (const RuntimeBundleControl* const bundle : bundles_) sum += bundle->GetFullSizeInBytes();
    return sum;
}

// Here size does count: 100 bytes at 1 and 300 bytes at 0.5 give 250 of 400, while `GetProgress`
// answers 0.75.
std::int64_t PackagesProgress::GetLoadSizeInBytes() const {
    std::int64_t sum = 0;
    for (const RuntimeBundleControl* const bundle : bundles_)
        sum += std::int64_t(double(bundle->GetProgress()) * double(bundle->GetFullSizeInBytes()));
    return sum;
}

// ---- the pack

// The prefix keeps a pack without a name, or with the GUID of a bundle as its name, apart from other holders.
static std::string HolderOf(const std::string& pack_name) { return "pack " + pack_name; }

// Every bundle of the pack and every dependency, each once, even when several bundles need it.
static std::vector<const RuntimeBundleControl*> AllBundlesOf(const std::vector<DependenciesBundleControl*>& bundles) {
    std::vector<const RuntimeBundleControl*> all;
    for (const DependenciesBundleControl* const bundle : bundles)
        for (const RuntimeBundleControl* const each : bundle->All())
            if (std::ranges::find(all, each) == all.end()) all.push_back(each);
    return all;
}

// `progress_` is built from the member `bundles_`, as the parameter has been moved from by then.
// This needs `bundles_` to be declared before `progress_`.
BundlePackControl::BundlePackControl(std::string name, std::vector<DependenciesBundleControl*> bundles,
                                     BundleOptions options, BundleResourcesManager& manager, Library& library)
    : PackageController(library.logger),
      name_(std::move(name)),
      bundles_(std::move(bundles)),
      options_(std::move(options)),
      manager_(manager),
      library_(library),
      progress_(AllBundlesOf(bundles_)) {}

std::string BundlePackControl::ToString() const { return "Name(" + name_ + ")_" + PackageController::ToString(); }

OperationPointer BundlePackControl::ForAll(const char* name,
                                           OperationPointer (BundleResourcesManager::*command)(const BundleOptions&)) {
    core::logging::LogBuilder line(Trace());
    line.AddNode(name).AddNode("Name", name_).AddNode("Depends:").AddNewLine();
    for (const DependenciesBundleControl* const bundle : bundles_) line.AddNode(*bundle).AddNewLine();
    line.Build();
    Operations operations;
    for (const DependenciesBundleControl* const bundle : bundles_) {
        BundleOptions options = bundle->Root().GetOptions();
        // Picks the control of the bundle alone, so the command does not reach its dependencies.
        // Other options stay those of the bundle, but the pack decides about background loading.
        options.include_dependencies = false;
        options.load_background = options_.load_background;
        auto operation = (manager_.*command)(options);
        // A bundle that others still need refuses to go, and stays.
        const bool stays = command == &BundleResourcesManager::UnloadBundle && operation->IsFailed();
        // Left out of the group, so that a refusal does not count as a failure of the whole
        // unload.
        if (!stays) operations.push_back(std::move(operation));
    }
    return OperationFactory().CreateGroupOperation(std::move(operations), Begin::Now, {}, "[" + name_ + "] " + name);
}

OperationPointer BundlePackControl::CreatePreLoadPackageOperation() {
    return ForAll("CreatePreLoadPackageOperation", &BundleResourcesManager::PreLoadBundle);
}
OperationPointer BundlePackControl::CreateLoadPackageOperation() {
    for (const auto* const bundle : bundles_) library_.holders.AddHoldingObject(HolderOf(name_), bundle->Root().Guid());
    return ForAll("CreateLoadPackageOperation", &BundleResourcesManager::LoadBundle);
}
OperationPointer BundlePackControl::CreateUnloadPackageOperation() {
    // The holds of the pack must go first, or its own bundles would still count as needed when the
    // manager is asked to unload them.
    library_.holders.RemoveAllHoldingObjects(HolderOf(name_));
    return ForAll("CreateUnloadPackageOperation", &BundleResourcesManager::UnloadBundle);
}

} // namespace bundles::control
