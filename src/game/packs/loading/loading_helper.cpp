/*
 * Turns operations of the bundle library into tasks that can be awaited. The public methods start
 * an operation and hand it to Succeeds, which waits for its end, logs a failure and answers
 * whether it worked.
 */
#include "game/packs/api/loading_helper.h"

#include "game/game_foundation/logger/project_logger.h"
#include "library/core/runtime/texts.h"

namespace packs::loading {

using namespace bundles::references;

// The pointer is taken by value, so that the coroutine holds it through the wait.
static engine::Task<bool> Succeeds(OperationPointer operation, const char* error) {
    const auto end = co_await core::tasks::WaitDataTask(*operation);
    const bool is_success = core::tasks::IsSuccess(end.Status);
    if (!is_success) game_foundation::logger::ProjectLogger::LogError(error + core::runtime::ToText(end.Result));
    co_return is_success;
}

engine::Task<bool> BundleResourcesLoadingHelper::LoadBundle(BundleReference reference) {
    // The qualified name is needed: plain LoadBundle would find this method itself.
    return Succeeds(bundles::references::LoadBundle(reference), "Bundle loading error: ");
}

engine::Task<bool> BundleResourcesLoadingHelper::UnloadBundle(BundleReference reference) {
    return Succeeds(bundles::references::UnloadBundle(reference, Async::Yes), "Bundle unloading error: ");
}

engine::Task<> BundleResourcesLoadingHelper::UnloadResource(ResourceReference reference) {
    // The answer is dropped, so a caller learns of a failure only from the log.
    co_await Succeeds(bundles::references::UnloadResource(reference, Async::Yes), "Resource unloading error: ");
}

} // namespace packs::loading
