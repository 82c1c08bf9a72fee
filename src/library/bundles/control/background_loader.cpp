#include "library/bundles/control/background_loader.h"

#include "library/bundles/control/bundle_control.h"

namespace bundles::control {

using core::tasks::OperationFactory;

static constexpr const char* no_network = "[BundleBackgroundLoader] Network disable";
static constexpr const char* no_server = "[BundleBackgroundLoader] ServerConnectionError";

BundleBackgroundLoader::BundleBackgroundLoader(Library& library,
                                               std::function<bool(const std::string& guid)> is_waiting_for_fetch)
    : library_(library), is_waiting_for_fetch_(std::move(is_waiting_for_fetch)) {
    subscriptions_ += library.server.ConnectionChanged.Subscribe([this] { OnConnectionChanged(); });
    subscriptions_ += library.OnErrorTryingAttemptBundleOperation.Subscribe([this](const BundleError& error) {
        Fail([&](const Guarded& each) { return each.guid == error.Guid(); }, error.error);
    });
}

OperationPointer BundleBackgroundLoader::Run(const std::string& guid, const OperationPointer& operation) {
    const auto fail = [](const char* reason) { return OperationFactory().CreateCompleteOperation(false, reason); };
    if (!library_.server.IsNetwork()) return fail(no_network);
    if (is_waiting_for_fetch_(guid) && !library_.server.IsReachable()) return fail(no_server);
    // A caller may have stopped the operation that it was given.
    const auto known = std::ranges::find_if(
        guarded_, [&](const Guarded& each) { return each.inner == operation && each.outer->IsProcess(); });
    if (known != guarded_.end()) return known->outer;
    const auto outer = OperationFactory().CreateManualOperation(core::tasks::Begin::Now);
    guarded_.push_back({guid, operation, outer, operation->OnEventChangeState.Subscribe([this, &inner = *operation] {
                            OnInnerChanged(inner);
                        })});
    OnInnerChanged(*operation);
    return outer;
}

std::vector<BundleBackgroundLoader::Guarded> BundleBackgroundLoader::Release(
    const std::function<bool(const Guarded&)>& is_meant) {
    std::vector<Guarded> released, kept;
    for (Guarded& each : guarded_) (is_meant(each) ? released : kept).push_back(std::move(each));
    guarded_ = std::move(kept);
    return released;
}

void BundleBackgroundLoader::Fail(const std::function<bool(const Guarded&)>& is_meant, const std::string& reason) {
    for (const Guarded& each : Release(is_meant)) each.outer->TaskFail(reason);
}

void BundleBackgroundLoader::OnInnerChanged(const core::tasks::IOperation& inner) {
    if (inner.IsProcess()) return;
    for (const Guarded& each : Release([&](const Guarded& each) { return each.inner.get() == &inner; }))
        each.outer->Complete(inner.IsSuccess(), inner.IsSuccess() ? inner.GetData() : inner.GetReason());
}

void BundleBackgroundLoader::OnConnectionChanged() {
    if (!library_.server.IsNetwork())
        Fail([](const Guarded&) { return true; }, no_network);
    else if (!library_.server.IsReachable())
        Fail([this](const Guarded& each) { return is_waiting_for_fetch_(each.guid); }, no_server);
}

} // namespace bundles::control
