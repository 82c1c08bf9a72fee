// Content that has to be there before the game can go on: packs of bundles, fetched, loaded and unloaded by name.
#pragma once

#include "engine/waiting/task.h"
#include "library/bundles/references/loading.h"
#include "library/core/logging/logging.h"
#include "library/ui_framework/values/dynamic_value_model.h"

namespace bundles::control {
class BundlePackControl;
}

namespace packs::loading {

NAMED_ENUM(BundleOperationType, std::int32_t, Load, Unload, Preload)
// Whether the player waits for an operation. Only the listeners of `LoadStart` and `LoadEnd` use it.
NAMED_ENUM(LoadQueueType, std::int32_t, Common, Silent, Force, Parallel)
NAMED_FLAGS(TypeBundle, std::int32_t, Internal = 1, External = 2, ExternalCached = 4, ExternalNonCache = 8, All = 255)

// The progress that waiting windows show. Every value may be left out. Sizes are in KiB.
struct ProgressParameters {
    using Value = std::shared_ptr<ui_framework::values::DynamicValueModel<float>>;
    Value downloaded_size, progress, total_size_for_download;
    bool IsNeedProgress() const { return downloaded_size || progress || total_size_for_download; }
    bool operator==(const ProgressParameters&) const = default;
};

struct BundleParameters {
    ProgressParameters progress_parameters;
    std::string pack_name;
    std::vector<bundles::references::BundleReference> bundle_references;
    // Bundles with the same queue are downloaded one after another. Without an id the pack has a queue of its own, and
    // `GetQueueId` enters that here.
    std::optional<std::string> queue_id;
    const std::string& GetQueueId() { return queue_id ? *queue_id : queue_id.emplace(pack_name); }
    TypeBundle type_bundles = TypeBundle::All;
    // Set when the operation begins.
    std::shared_ptr<bundles::control::BundlePackControl> pack;
    // Whether the download waits for a connection, however long that takes.
    bool load_in_background = false;
    LoadQueueType queue_type = LoadQueueType::Common;
    BundleOperationType op_type = BundleOperationType::Load;

    bool IsPack() const { return !pack_name.empty(); }
    std::int64_t FullSizeInBytes() const;
    bool operator==(const BundleParameters&) const = default;
};

struct BundlesLoadEndArgs {
    BundleParameters parameters;
    std::string error; // empty after a success
    float duration_in_seconds = 0;
};

class IBundlesLoadingFacade {
public:
    virtual ~IBundlesLoadingFacade() = default;

    // Raised before and after every operation that has any bundles.
    engine::Event<const BundleParameters&> LoadStart;
    engine::Event<const BundlesLoadEndArgs&> LoadEnd;

    // Answers with an empty text after a success, else with "Timeout", "ConnectionError", "FetchError" or another
    // reason.
    virtual engine::Task<std::string> RunOperationBundles(BundleParameters parameters) = 0;
    engine::Task<std::string> LoadBundles(BundleParameters parameters) {
        parameters.op_type = BundleOperationType::Load;
        return RunOperationBundles(std::move(parameters));
    }
    // Downloads the bundles to the device without loading them into memory.
    engine::Task<std::string> PreLoadBundles(BundleParameters parameters) {
        parameters.op_type = BundleOperationType::Preload;
        return RunOperationBundles(std::move(parameters));
    }
    // A bundle that another pack has loaded too stays in memory.
    engine::Task<std::string> UnloadBundles(BundleParameters parameters) {
        parameters.op_type = BundleOperationType::Unload;
        return RunOperationBundles(std::move(parameters));
    }
    // Both questions include the bundle's dependencies. `IsBundleCached` throws `KeyError` for an unknown bundle.
    bool IsBundleLoaded(const std::string& guid) const {
        return bundles::references::IsBundleLoaded(bundles::references::BundleReference(guid));
    }
    bool IsBundleCached(const std::string& guid) const {
        return IsCached(bundles::references::BundleReference(guid), bundles::references::Dependencies::Included);
    }

    // --- the server's list of addresses, and the build's own list ---
    virtual bool IsBundlesFetched() const = 0;
    virtual bool IsBundlesFetchedInternal() const = 0;
    virtual bundles::references::OperationPointer FetchBundles() = 0;
    virtual bundles::references::OperationPointer InternalFetchBundles() = 0;

    // Log lines are kept until there is a logger.
    virtual void SetLogger(std::shared_ptr<core::logging::ILogging> logger, core::logging::FilterState filter) = 0;
};

// --- short calls for whoever needs no more than a list of bundles ---

using BundleReferences = std::vector<bundles::references::BundleReference>;
BundleParameters CreateParameters(ProgressParameters progress, std::string pack_name, BundleReferences references);
// These answer as the facade does.
engine::Task<std::string> PreLoadBundles(IBundlesLoadingFacade& facade, BundleReferences references);
engine::Task<std::string> LoadBundles(IBundlesLoadingFacade& facade, BundleReferences references,
                                      std::string pack_name = {});
engine::Task<std::string> UnloadBundles(IBundlesLoadingFacade& facade, BundleReferences references,
                                        std::string pack_name = {});

// --- choosing bundles by their kind ---

// Those that are packaged with the game.
BundleReferences GetInternalBundles(const BundleReferences& references);
// The GUIDs of the references that match any of the flags. One that matches several is listed once for each.
std::vector<std::string> GetGuidsFilteredByType(const BundleReferences& references, TypeBundle type,
                                                bundles::references::Dependencies dependencies);

// --- cancelling ---

// Tells a long task whether its caller still wants the result.
class ICancelToken {
public:
    virtual ~ICancelToken() = default;
    virtual bool Cancel() const = 0;
};
class UniversalCancelToken final : public ICancelToken {
public:
    bool Cancel() const override { return is_cancelled_; }
    void Abort() { is_cancelled_ = true; }
    // A token that never cancels.
    static const std::shared_ptr<ICancelToken>& None();

private:
    bool is_cancelled_ = false;
};

} // namespace packs::loading
