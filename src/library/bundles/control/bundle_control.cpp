#include "library/bundles/control/bundle_control.h"

namespace bundles::control {

using core::logging::LogBuilder;
using core::tasks::Begin;
using core::tasks::OperationFactory;
using delivery::BundleBuildDetails;
using delivery::Outcome;
using references::BundleOperationStringFormat;

// ---- one bundle

static BundleBuildDetails DetailsOf(const Library& library, const std::string& guid) {
    const BundleBuildDetails* const details = library.manifest.GetByGuid(guid);
    return details ? *details : BundleBuildDetails{.bundle_guid = guid};
}

RuntimeBundleControl::RuntimeBundleControl(Library& library, BundleOptions options)
    : PackageController(library.logger),
      library_(library),
      options_(std::move(options)),
      details_(DetailsOf(library, options_.id)),
      is_in_build_(library.manifest.GetByGuid(options_.id)),
      queue_(library.queues[options_.queue_id]) {}

void RuntimeBundleControl::SetOptions(BundleOptions options) {
    options.id = options_.id;
    options.include_dependencies = options_.include_dependencies;
    options.load_background |= options_.load_background;
    options_ = std::move(options);
}

bool RuntimeBundleControl::IsPreloaded() const {
    return is_in_build_ && (!details_.IsExternal() || library_.cache.IsCached(details_.hash));
}

float RuntimeBundleControl::GetProgress() const {
    if (IsPreloaded()) return 1;
    const auto download = download_.lock();
    return download ? download->Progress() : 0;
}

std::string RuntimeBundleControl::NameInReasons() const {
    return details_.ToString(this, BundleOperationStringFormat::NameGuidHash);
}

std::string RuntimeBundleControl::ToString(const PackageController& package) const {
    return details_.ToString(&package, BundleOperationStringFormat::Full) + "_" +
           package.PackageController::ToString() + "_BundleState(" + engine::ToText(state_) + ")_" +
           options_.ToString() + "\n";
}

// ---- the steps of loading one bundle

void RuntimeBundleControl::Enter(LoadBundleState state, const char* step) {
    state_ = state;
    LogBuilder(Trace()).AddNode(step).AddNode(*this).Build();
}

OperationPointer RuntimeBundleControl::Run(const char* name, engine::Routine (RuntimeBundleControl::*steps)(Outcome&)) {
    const auto work = std::make_shared<delivery::RoutineOperation>(
        name, [this, steps](Outcome& outcome) { return (this->*steps)(outcome); });
    work->Start();
    return work;
}
OperationPointer RuntimeBundleControl::CreatePreLoadPackageOperation() {
    return Run("CreatePreLoadPackageOperation", &RuntimeBundleControl::BringToDevice);
}
OperationPointer RuntimeBundleControl::CreateLoadPackageOperation() {
    return Run("CreateLoadPackageOperation", &RuntimeBundleControl::BringToMemory);
}

engine::Routine RuntimeBundleControl::BringToDevice(Outcome& outcome) {
    if (!is_in_build_) co_return outcome.Fail("Bundle(" + NameInReasons() + ") not exist in build manifest");
    if (!IsPreloaded() || (options_.load_from_cache_only_after_fetch && details_.IsExternal()))
        co_await FindAddresses(outcome);
    if (!outcome.is_success || IsPreloaded()) co_return;

    Enter(LoadBundleState::WaitQueue, "WaitQueue");
    const LoadQueue::Place place(queue_);
    co_await engine::Until([&] { return place.IsFirst(); });
    Enter(LoadBundleState::PreLoadRequest, "PreLoadRequest");
    auto& fetch = library_.fetch;
    const std::vector<std::string> addresses = fetch.AddressesOf(details_);
    co_await Download(addresses, outcome);
    if (outcome.is_success) co_return;
    // The known addresses may come from an earlier run, and the server may have moved the bundle since.
    Outcome fetched;
    co_await fetch.RunFetch(details_, fetched);
    if (fetch.AddressesOf(details_) == addresses) co_return;
    outcome = {};
    co_await Download(fetch.AddressesOf(details_), outcome);
}

engine::Subscription RuntimeBundleControl::TellErrorsOf(engine::Event<const std::string&>& tries,
                                                        TypeBundleError type) {
    return tries.Subscribe([this, type](const std::string& error) {
        library_.OnErrorTryingAttemptBundleOperation.RaiseToEach({type, *this, error});
    });
}

engine::Routine RuntimeBundleControl::Download(std::vector<std::string> addresses, Outcome& outcome) {
    const auto download = library_.CreateDownload(details_, options_);
    download_ = download;
    const engine::Subscription errors = TellErrorsOf(download->OnErrorTryingAttempt, TypeBundleError::Request);
    co_await download->Run(std::move(addresses), outcome);
}

engine::Routine RuntimeBundleControl::FindAddresses(Outcome& outcome) {
    auto& fetch = library_.fetch;
    if (fetch.IsWasFetched(details_)) co_return;
    Enter(LoadBundleState::WaitFetch, "WaitExternalFetch");
    const bool was_list_there = fetch.IsWasFetched();
    bool is_list_there = was_list_there;
    if (!is_list_there) {
        const engine::Subscription errors = TellErrorsOf(fetch.OnErrorTryingAttempt, TypeBundleError::Fetch);
        const OperationPointer all = options_.load_background ? fetch.RunFetchInBackground() : fetch.RunFetch();
        const auto end = co_await core::tasks::WaitTask(*all);
        is_list_there = core::tasks::IsSuccess(end.Status);
    }
    // The server may have learned of this bundle since it was last asked.
    Outcome fetched;
    if (is_list_there && !fetch.IsWasFetched(details_)) co_await fetch.RunFetch(details_, fetched);
    if (!fetch.IsWasFetched(details_))
        outcome.Fail(was_list_there && !fetched.is_success ? fetched.result : "fetch fail");
}

engine::Routine RuntimeBundleControl::BringToMemory(Outcome& outcome) {
    // A cached file may have been damaged since it was downloaded; then the bundle is fetched again. What the mock mode
    // has written never is what the build has made.
    const auto file = library_.cache.GetCachePath(details_.hash);
    if (details_.IsExternal() && !file.empty() && !library_.mock) {
        const bool is_whole =
            co_await engine::OnThread([file, details = details_] { return delivery::IsWhole(file, details); });
        if (!is_whole) library_.cache.RemoveCache(details_.hash);
    }
    co_await BringToDevice(outcome);
    if (!outcome.is_success) co_return;
    Enter(LoadBundleState::LoadRequest, "LoadRequest");
    resources_ = library_.assets.Open(details_.IsExternal() ? library_.cache.GetCachePath(details_.hash)
                                                            : library_.bundle_resources / "bundles" / details_.hash);
    if (!resources_) co_return outcome.Fail("Bundle(" + NameInReasons() + ") can't be opened");
    if (details_.IsExternal()) library_.cache.UpdateLastLoadTime(details_.hash);
}

OperationPointer RuntimeBundleControl::CreateUnloadPackageOperation() {
    if (library_.holders.IsAnyHolder(Guid()))
        return OperationFactory().CreateCompleteOperation(
            false, "Can't unload bundle(" + NameInReasons() + "), because blocked others bundles");
    state_ = LoadBundleState::Unload;
    using Loaded = engine::assets::Bundle::Loaded;
    resources_->Close(options_.unload_loaded ? Loaded::Dies : Loaded::StaysUsable);
    resources_ = nullptr;
    return OperationFactory().CreateCompleteOperation(true, {});
}

OperationPointer RuntimeBundleControl::CreateRemovePackageOperation() {
    state_ = LoadBundleState::Remove;
    const bool is_gone = !details_.IsExternal() || library_.cache.RemoveCache(details_.hash);
    return OperationFactory().CreateCompleteOperation(is_gone, is_gone ? "" : "Don't remove cache, see logs");
}

// ---- one bundle with everything that it needs

OperationPointer DependenciesBundleControl::ForAll(const char* name, OperationPointer (PackageController::*command)()) {
    core::tasks::Operations operations;
    for (RuntimeBundleControl* const bundle : all_) {
        auto operation = (bundle->*command)();
        // A bundle that others still need refuses to go, and stays.
        const bool stays = command == &PackageController::Unload && operation->IsFailed();
        if (!stays) operations.push_back(std::move(operation));
    }
    LogBuilder line(Trace());
    line.AddNode(name).AddNode(Root().GetInfo().ToString(this, BundleOperationStringFormat::NameGuidHash));
    line.AddNode("Depends:").AddNewLine();
    for (const RuntimeBundleControl* const bundle : all_) line.AddNode(*bundle).AddNewLine();
    line.Build();
    return OperationFactory().CreateGroupOperation(std::move(operations), Begin::Now, {}, name);
}

OperationPointer DependenciesBundleControl::CreatePreLoadPackageOperation() {
    return ForAll("CreatePreLoadBundleOperation", &PackageController::PreLoad);
}

OperationPointer DependenciesBundleControl::CreateLoadPackageOperation() {
    for (const RuntimeBundleControl* const bundle : all_)
        library_.holders.AddHoldingObject(Root().Guid(), bundle->Guid());
    return ForAll("CreateLoadBundleOperation", &PackageController::Load);
}

OperationPointer DependenciesBundleControl::CreateUnloadPackageOperation() {
    library_.holders.RemoveAllHoldingObjects(Root().Guid());
    return ForAll("CreateUnloadPackageOperation", &PackageController::Unload);
}

} // namespace bundles::control
