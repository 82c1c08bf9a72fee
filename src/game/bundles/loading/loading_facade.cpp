/*
 * Runs operations on packs of bundles through the bundle library and answers with a text that is
 * empty after a success. An operation goes from the filtered GUIDs to a pack, whose progress is
 * copied to the windows until the wait is over; a failure of any kind becomes a text. The
 * functions for single bundles and resources don't use the facade: they share `Finish`, which
 * waits and logs.
 */
#include "game/bundles/loading/loading_facade.h"

#include "engine/base/text.h"
#include "game/app/api/logger.h"
#include "library/core/app/texts.h"

namespace bundles::loading {

using app::logger::ProjectLogger;
using references::BundleReference;

static references::OperationPointer Begin(control::BundlePackControl& pack, BundleOperationType type) {
    switch (type) {
        case BundleOperationType::Load:
            return pack.Load();
        case BundleOperationType::Unload:
            return pack.Unload();
        case BundleOperationType::Preload:
            return pack.PreLoad();
    }
    // Reached by a value outside the enum. `RunOperationBundles` catches it and answers with its
    // text.
    throw engine::ArgumentError("type: there is no operation " + engine::ToText(type));
}

// What players and statistics are told.
static std::string Classify(std::string error) {
    // The order of the tests decides: "Network timeout" gives "Timeout", and "Can't fetch from
    // host" gives "ConnectionError". A reason without any of these words goes back as it came, in
    // its own case.
    const std::string lowered = engine::Lowered(error);
    const auto has = [&](const char* word) { return lowered.find(word) != lowered.npos; };
    if (has("timeout")) return "Timeout";
    if (has("network") || has("host")) return "ConnectionError";
    if (has("fetch")) return "FetchError";
    return error;
}

static void Show(const control::PackagesProgress& progress, const ProgressParameters& parameters) {
    // Skips a value that was left out. Bytes become KiB on the way, so 1536 bytes are shown as
    // 1.5.
    const auto set = [](const ProgressParameters::Value& shown, float value) {
        if (shown) shown->SetValue(value);
    };
    set(parameters.downloaded_size, float(progress.GetLoadSizeInBytes()) / 1024);
    set(parameters.total_size_for_download, float(progress.GetFullSizeInBytes()) / 1024);
    set(parameters.progress, progress.GetProgress());
}

engine::Task<std::string> BundlesLoadingFacade::RunOperationBundles(BundleParameters parameters) {
    // Leaves before `LoadStart`, so followers hear nothing of an operation without bundles.
    if (parameters.bundle_references.empty()) co_return "";
    // Filled in before the events, so that followers see the queue that is really used.
    if (!parameters.queue_id) parameters.queue_id = parameters.pack_name;
    LoadStart.RaiseToEach(parameters);
    const engine::TimeSpan start = engine::Clock::SinceStart();
    std::string error;
    // `Library()` is asked inside the `try`, so a library that isn't there yet also ends as an
    // error text, and `LoadEnd` still follows `LoadStart`.
    try {
        const auto pack = Library().CreateBundlePack(
            parameters.pack_name,
            GetGuidsFilteredByType(parameters.bundle_references, parameters.type_bundles,
                                   references::Dependencies::LeftOut),
            {.queue_id = *parameters.queue_id, .load_background = parameters.load_in_background});
        control::PackagesProgress& progress = pack->GetLoadProgress();
        const auto show = [&] { Show(progress, parameters.progress_parameters); };
        // Declared after the pack, so it ends before the pack and its progress do. `show` refers
        // to both the progress and the parameters.
        const engine::Subscription changes = progress.OnChange(show);
        // Gives the windows their first values without waiting for a change.
        show();
        const references::OperationPointer operation = Begin(*pack, parameters.op_type);
        const auto end = co_await core::tasks::WaitDataTask(*operation);
        show();
        if (!core::tasks::IsSuccess(end.Status)) {
            const std::string reason = core::app::ToText(end.Result);
            // A failure without a reason needs some text, for an empty one would read as a
            // success.
            error = reason.empty() ? "Unknown" : Classify(reason);
        }
    } catch (...) {
        ProjectLogger::LogException(std::current_exception());
        // This text doesn't go through `Classify`, so it is told as it is.
        error = engine::Describe(std::current_exception());
    }
    LoadEnd.RaiseToEach({parameters, error, float((engine::Clock::SinceStart() - start).TotalSeconds())});
    co_return error;
}

std::vector<std::string> GetGuidsFilteredByType(const std::vector<BundleReference>& all, TypeBundle type,
                                                references::Dependencies dependencies) {
    const bool deep = dependencies == references::Dependencies::Included;
    const auto is_external = [](const std::string& guid) { return IsExternal(BundleReference(guid)); };
    std::vector<std::string> guids;
    for (const BundleReference& reference : all) {
        const auto add_if = [&](TypeBundle flag, auto is_meant) {
            // A bundle can be added more than once. With `Internal` and `External` (1 + 2 = 3) and
            // dependencies included, a packaged bundle that needs a downloaded one matches both
            // and is listed twice.
            if ((int(type) & int(flag)) != 0 && is_meant()) guids.push_back(reference.Guid());
        };
        if (type == TypeBundle::All) {
            guids.push_back(reference.Guid());
            continue;
        }
        const bool is_own_external = IsExternal(reference);
        const bool is_any_external =
            is_own_external || (deep && std::ranges::any_of(GetBundleDetails(reference)->dependencies, is_external));
        // A function and not a value, so that the cache is asked only when a flag and the kind of
        // bundle call for it.
        const auto is_cached = [&] { return IsCached(reference, references::Dependencies::Included); };
        add_if(TypeBundle::Internal, [&] { return !is_own_external; });
        add_if(TypeBundle::External, [&] { return is_any_external; });
        add_if(TypeBundle::ExternalCached, [&] { return is_any_external && (deep || is_cached()); });
        add_if(TypeBundle::ExternalNonCache, [&] { return is_any_external && (deep || !is_cached()); });
    }
    return guids;
}

// ---- one at a time

static engine::Task<core::tasks::TaskSourceResult> Finish(references::OperationPointer operation, std::string what) {
    auto end = co_await core::tasks::WaitDataTask(*operation);
    if (!core::tasks::IsSuccess(end.Status)) {
        ProjectLogger::LogError(what + " error: " + core::app::ToText(end.Result));
        // Drops the error, so that `LoadAsset` finds no object in the result and gives null.
        end.Result = {};
    }
    co_return end;
}

engine::Task<bool> LoadBundle(BundleReference reference) {
    co_return core::tasks::IsSuccess((co_await Finish(references::LoadBundle(reference), "Bundle loading")).Status);
}
engine::Task<bool> UnloadBundle(BundleReference reference) {
    co_return core::tasks::IsSuccess((co_await Finish(references::UnloadBundle(reference), "Bundle unloading")).Status);
}
engine::Task<std::shared_ptr<engine::Asset>> LoadAsset(references::ResourceReference reference) {
    co_return (co_await Finish(references::LoadResource(reference), "Resource loading")).Result.Object<engine::Asset>();
}
engine::Task<> UnloadResource(references::ResourceReference reference) {
    co_await Finish(references::UnloadResource(reference), "Resource unloading");
}

const std::shared_ptr<ICancelToken>& UniversalCancelToken::None() {
    // Made at the first call and shared by all callers. They see only the interface, which has no
    // `Abort`.
    static const std::shared_ptr<ICancelToken> none = std::make_shared<UniversalCancelToken>();
    return none;
}

} // namespace bundles::loading
