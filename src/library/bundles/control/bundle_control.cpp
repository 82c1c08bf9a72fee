#include "library/bundles/control/bundle_control.h"

namespace bundles::control {

using core::tasks::OperationFactory;
using delivery::Outcome;

// ---- one bundle

RuntimeBundleControl::RuntimeBundleControl(Library& library, BundleOptions options)
    : PackageController(library.logger),
      library_(library),
      options_(std::move(options)),
      details_(library.manifest.GetByGuid(options_.id)),
      queue_(library.queues[options_.queue_id]) {}

void RuntimeBundleControl::SetOptions(BundleOptions options) {
    options.id = options_.id;
    options.load_background |= options_.load_background;
    options_ = std::move(options);
}

bool RuntimeBundleControl::IsPreloaded() const {
    return details_ && (!details_->IsExternal() || library_.cache.IsCached(details_->hash));
}

float RuntimeBundleControl::GetProgress() const {
    if (IsPreloaded()) return 1;
    const auto download = download_.lock();
    return download ? download->Progress() : 0;
}

std::string RuntimeBundleControl::Name() const { return details_ ? details_->ToString() : "Bundle(" + Guid() + ")"; }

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
    is_waiting_for_fetch_ = false;
    if (!details_) co_return outcome.Fail(Name() + " not exist in build manifest");
    if (!IsPreloaded() || (options_.load_from_cache_only_after_fetch && details_->IsExternal()))
        co_await FindAddresses(outcome);
    if (!outcome.is_success || IsPreloaded()) co_return;

    const LoadQueue::Place place(queue_);
    co_await engine::Until([&] { return place.IsFirst(); });
    auto& fetch = library_.fetch;
    const std::vector<std::string> addresses = fetch.AddressesOf(*details_);
    co_await Download(addresses, outcome);
    if (outcome.is_success) co_return;
    // The addresses may be those of an earlier run, and others by now.
    co_await fetch.RunFetch(*details_);
    if (fetch.AddressesOf(*details_) == addresses) co_return;
    outcome = {};
    co_await Download(fetch.AddressesOf(*details_), outcome);
}

engine::Subscription RuntimeBundleControl::TellErrorsOf(engine::Event<const std::string&>& tries) {
    return tries.Subscribe(
        [this](const std::string& error) { library_.OnErrorTryingAttemptBundleOperation.RaiseToEach(Guid(), error); });
}

engine::Routine RuntimeBundleControl::Download(std::vector<std::string> addresses, Outcome& outcome) {
    const auto download = std::make_shared<delivery::BundleDownload>(library_.cache, library_.server, library_.requests,
                                                                     *details_, options_);
    download_ = download;
    const engine::Subscription errors = TellErrorsOf(download->OnErrorTryingAttempt);
    co_await download->Run(std::move(addresses), outcome);
}

engine::Routine RuntimeBundleControl::FindAddresses(Outcome& outcome) {
    auto& fetch = library_.fetch;
    if (fetch.IsWasFetched(*details_)) co_return;
    is_waiting_for_fetch_ = true;
    bool is_list_there = fetch.IsWasFetched();
    if (!is_list_there) {
        const engine::Subscription errors = TellErrorsOf(fetch.OnErrorTryingAttempt);
        const OperationPointer all = options_.load_background ? fetch.RunFetchInBackground() : fetch.RunFetch();
        const auto end = co_await core::tasks::WaitTask(*all);
        is_list_there = core::tasks::IsSuccess(end.Status);
    }
    // The server may have come to know it since.
    if (is_list_there && !fetch.IsWasFetched(*details_)) co_await fetch.RunFetch(*details_);
    is_waiting_for_fetch_ = false;
    if (!fetch.IsWasFetched(*details_)) outcome.Fail("fetch fail");
}

engine::Routine RuntimeBundleControl::BringToMemory(Outcome& outcome) {
    const std::string hash = details_ ? details_->hash : "";
    const bool is_external = details_ && details_->IsExternal();
    // What lay in the cache may have been damaged since; then it is fetched again.
    if (const auto file = library_.cache.GetCachePath(hash); is_external && !file.empty()) {
        const bool is_whole =
            co_await engine::OnThread([file, details = *details_] { return delivery::IsWhole(file, details); });
        if (!is_whole) library_.cache.RemoveCache(hash);
    }
    co_await BringToDevice(outcome);
    if (!outcome.is_success) co_return;
    resources_ = library_.assets.Open(is_external ? library_.cache.GetCachePath(hash)
                                                  : library_.bundle_resources / "bundles" / hash);
    if (!resources_) co_return outcome.Fail(Name() + " can't be opened");
    if (is_external) library_.cache.UpdateLastLoadTime(hash);
}

OperationPointer RuntimeBundleControl::CreateUnloadPackageOperation() {
    if (library_.holders.IsAnyHolder(Guid()))
        return OperationFactory().CreateCompleteOperation(
            false, "Can't unload bundle(" + Name() + "), because blocked others bundles");
    using Loaded = engine::assets::Bundle::Loaded;
    resources_->Close(options_.unload_loaded ? Loaded::Dies : Loaded::StaysUsable);
    resources_ = nullptr;
    return OperationFactory().CreateCompleteOperation(true, {});
}

OperationPointer RuntimeBundleControl::CreateRemovePackageOperation() {
    const bool is_gone = !details_ || !details_->IsExternal() || library_.cache.RemoveCache(details_->hash);
    return OperationFactory().CreateCompleteOperation(is_gone, is_gone ? "" : "Don't remove cache, see logs");
}

// ---- with everything that it needs

static OperationPointer Group(const std::string& name, const std::vector<RuntimeBundleControl*>& members,
                              OperationPointer (PackageController::*command)()) {
    core::tasks::Operations operations;
    for (RuntimeBundleControl* const member : members) operations.push_back((member->*command)());
    return OperationFactory().CreateGroupOperation(std::move(operations), core::tasks::Begin::Now, {}, name);
}

OperationPointer DependenciesBundleControl::CreatePreLoadPackageOperation() {
    return Group("CreatePreLoadBundleOperation", all_, &PackageController::PreLoad);
}

OperationPointer DependenciesBundleControl::CreateLoadPackageOperation() {
    for (const RuntimeBundleControl* const bundle : all_)
        library_.holders.AddHoldingObject(Root().Guid(), bundle->Guid());
    return Group("CreateLoadBundleOperation", all_, &PackageController::Load);
}

OperationPointer DependenciesBundleControl::CreateUnloadPackageOperation() {
    library_.holders.RemoveAllHoldingObjects(Root().Guid());
    core::tasks::Operations unloads;
    // What others still need refuses, and stays.
    for (RuntimeBundleControl* const bundle : all_)
        if (auto unload = bundle->Unload(); !unload->IsFailed()) unloads.push_back(std::move(unload));
    return OperationFactory().CreateGroupOperation(std::move(unloads), core::tasks::Begin::Now, {},
                                                   "CreateUnloadPackageOperation");
}

} // namespace bundles::control
