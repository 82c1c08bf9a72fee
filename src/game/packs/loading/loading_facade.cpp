/*
 * Carries out one operation on a set of bundles and answers with an error text, where an empty one
 * means success. RunOperationBundles filters the references down to guids, makes a pack of them,
 * starts the operation through Begin and awaits it, while Show passes on the progress. Exceptions
 * from making the pack or from the operation are logged and turned into text, so that both kinds
 * of failure reach the caller in the same way. The free functions build parameters for short calls
 * and sort bundles by how they are delivered.
 */
#include "game/packs/loading/loading_facade.h"

#include "engine/base/text.h"
#include "library/core/runtime/texts.h"

namespace packs::loading {

using bundles::references::BundleReference;

static bundles::references::OperationPointer Begin(bundles::control::BundlePackControl& pack,
                                                   BundleOperationType type) {
    switch (type) {
        case BundleOperationType::Load:
            return pack.Load();
        case BundleOperationType::Unload:
            return pack.Unload();
        case BundleOperationType::Preload:
            return pack.PreLoad();
    }
    // Reached by a value that none of the cases names. RunOperationBundles catches this and
    // reports it as the operation's error.
    throw engine::ArgumentError("type: there is no operation " + engine::ToText(type));
}

// The reason that players and statistics are told. Names of options in the text, such as "timeout", don't count.
static std::string Classify(std::string error) {
    std::string lowered = engine::Lowered(error);
    // The options are written in lower case because they are sought in the lowered text. Example:
    // {"timeout":30} Host unreachable becomes {30} host unreachable, which gives ConnectionError
    // and not Timeout.
    for (const char* const option : {"\"timeout\":", "\"load_from_cache_only_after_fetch\":"})
        lowered = engine::Replaced(lowered, option, "");
    const auto has = [&](const char* word) { return lowered.find(word) != lowered.npos; };
    // The first match wins, so a fetch that failed because of the network is a ConnectionError.
    // Text that matches nothing is returned as it came, with its capitals.
    if (has("timeout")) return "Timeout";
    if (has("network") || has("host")) return "ConnectionError";
    if (has("fetch")) return "FetchError";
    return error;
}

// Sizes go out in units of 1024 bytes: 1536 bytes are shown as 1.5. The cast comes before the
// division, which would otherwise drop the fraction. A value without a receiver is skipped.
static void Show(const bundles::control::PackagesProgress& progress, const ProgressParameters& parameters) {
    const auto set = [](const ProgressParameters::Value& shown, float value) {
        if (shown) shown->SetValue(value);
    };
    set(parameters.downloaded_size, float(progress.GetLoadSizeInBytes()) / 1024);
    set(parameters.total_size_for_download, float(progress.GetFullSizeInBytes()) / 1024);
    set(parameters.progress, progress.GetProgress());
}

std::int64_t BundleParameters::FullSizeInBytes() const {
    // RunOperationBundles sets the pack, so the size is 0 in parameters that haven't been through
    // it.
    return pack ? pack->GetLoadProgress().GetFullSizeInBytes() : 0;
}

bundles::control::BundleResourcesManager& BundlesLoadingFacade::Library() const {
    const auto library = controller_.GetModule();
    if (!library) throw engine::StateError("the bundle library is not there yet");
    return *library;
}

std::string BundlesLoadingFacade::LogException(const char* operation) {
    const std::string text =
        std::string("BundlesLoadingFacade.") + operation + ": " + engine::Describe(std::current_exception());
    core::logging::IsException(&logger_, this, "BundlesLoadingFacade").Log(text);
    return text;
}

engine::Task<std::string> BundlesLoadingFacade::RunOperationBundles(BundleParameters parameters) {
    // Counts as success, and raises neither LoadStart nor LoadEnd. A list that only becomes empty
    // through the type filter still goes through the whole operation.
    if (parameters.bundle_references.empty()) co_return "";
    try {
        parameters.pack = Library().CreateBundlePack(
            parameters.pack_name,
            GetGuidsFilteredByType(parameters.bundle_references, parameters.type_bundles,
                                   bundles::references::Dependencies::LeftOut),
            {.queue_id = parameters.GetQueueId(), .load_background = parameters.load_in_background});
    } catch (...) {
        // Leaves before LoadStart, so no listener is left waiting for a LoadEnd.
        co_return LogException("RunOperationBundles");
    }
    // The pack is set by now, so listeners can ask for FullSizeInBytes.
    LoadStart.RaiseToEach(parameters);

    const engine::TimeSpan start = engine::Clock::SinceStart();
    bundles::control::PackagesProgress& progress = parameters.pack->GetLoadProgress();
    const auto show = [&] { Show(progress, parameters.progress_parameters); };
    // Declared after show and the values it refers to, so it is destroyed before them and no
    // change can call a dead lambda.
    engine::Subscription changes;
    if (parameters.progress_parameters.IsNeedProgress()) changes = progress.OnChange(show);
    show();
    std::string error;
    try {
        const bundles::references::OperationPointer operation = Begin(*parameters.pack, parameters.op_type);
        const auto end = co_await core::tasks::WaitDataTask(*operation);
        if (!core::tasks::IsSuccess(end.Status)) {
            const std::string reason = core::runtime::ToText(end.Result);
            // An empty reason must not stay empty, since the caller would read it as success.
            error = reason.empty() ? "Unknown" : Classify(reason);
        }
    } catch (...) {
        // Goes on instead of returning, so that LoadEnd follows LoadStart after a failure too.
        error = LogException("InternalRunOperationBundles");
    }
    show();
    LoadEnd.RaiseToEach({parameters, error, float((engine::Clock::SinceStart() - start).TotalSeconds())});
    co_return error;
}

// ---- short calls

BundleParameters CreateParameters(ProgressParameters progress, std::string pack_name, BundleReferences references) {
    return {.progress_parameters = std::move(progress),
            .pack_name = std::move(pack_name),
            .bundle_references = std::move(references)};
}
engine::Task<std::string> PreLoadBundles(IBundlesLoadingFacade& facade, BundleReferences references) {
    return facade.PreLoadBundles(CreateParameters({}, {}, std::move(references)));
}
engine::Task<std::string> LoadBundles(IBundlesLoadingFacade& facade, BundleReferences references,
                                      std::string pack_name) {
    return facade.LoadBundles(CreateParameters({}, std::move(pack_name), std::move(references)));
}
engine::Task<std::string> UnloadBundles(IBundlesLoadingFacade& facade, BundleReferences references,
                                        std::string pack_name) {
    return facade.UnloadBundles(CreateParameters({}, std::move(pack_name), std::move(references)));
}

// ---- kinds of bundles

BundleReferences GetInternalBundles(const BundleReferences& references) {
    BundleReferences packaged = references;
    std::erase_if(packaged, [](const BundleReference& reference) { return IsExternal(reference); });
    return packaged;
}

std::vector<std::string> GetGuidsFilteredByType(const BundleReferences& all, TypeBundle type,
                                                bundles::references::Dependencies dependencies) {
    const bool deep = dependencies == bundles::references::Dependencies::Included;
    std::vector<std::string> guids;
    for (const BundleReference& reference : all) {
        // All takes the references as they are, without asking how they are delivered.
        if (type == TypeBundle::All) {
            guids.push_back(reference.Guid());
            continue;
        }
        const auto add_if = [&](TypeBundle flag, bool is_meant) {
            if ((int(type) & int(flag)) != 0 && is_meant) guids.push_back(reference.Guid());
        };
        // The cache is only asked about bundles that count as external, and then with their
        // dependencies: a bundle isn't cached while something it needs is still to be downloaded.
        const bool is_external = IsExternal(reference, dependencies),
                   is_cached = is_external && IsCached(reference, bundles::references::Dependencies::Included);
        // Asks the same question as GetInternalBundles, without the `dependencies` argument that
        // the external kinds go by.
        add_if(TypeBundle::Internal, !IsExternal(reference));
        add_if(TypeBundle::External, is_external);
        // With dependencies, the caller wants every bundle that is ever downloaded, cached or not.
        add_if(TypeBundle::ExternalCached, is_external && (deep || is_cached));
        // With dependencies left out, an external bundle is either cached or not. With them
        // included, it meets both conditions.
        add_if(TypeBundle::ExternalNonCache, is_external && (deep || !is_cached));
    }
    return guids;
}

const std::shared_ptr<ICancelToken>& UniversalCancelToken::None() {
    // Made on the first call and shared by all callers from then on.
    static const std::shared_ptr<ICancelToken> none = std::make_shared<UniversalCancelToken>();
    return none;
}

} // namespace packs::loading
