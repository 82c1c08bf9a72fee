// Content that has to be there before the game can go on: packs of bundles, fetched, loaded and unloaded by name.
#pragma once

#include "engine/base/task.h"
#include "library/bundles/references/loading.h"
#include "library/ui_framework/values/dynamic_value_model.h"

namespace bundles::loading {

NAMED_ENUM(BundleOperationType, std::int32_t, Load, Unload, Preload)
// Whether the player waits for it. Only told to those who follow the operations.
NAMED_ENUM(LoadQueueType, std::int32_t, Common, Silent, Force, Parallel)
// Flags.
NAMED_ENUM(TypeBundle, std::int32_t, Internal = 1, External = 2, ExternalCached = 4, ExternalNonCache = 8, All = 255)

// What windows show while they wait; each may be left out. Sizes are in KiB.
struct ProgressParameters {
    using Value = std::shared_ptr<ui_framework::values::DynamicValueModel<float>>;
    Value downloaded_size, progress, total_size_for_download;
};

struct BundleParameters {
    ProgressParameters progress_parameters;
    std::string pack_name;
    std::vector<references::BundleReference> bundle_references;
    // Bundles of one queue are downloaded one after another. None is the pack's own queue.
    std::optional<std::string> queue_id;
    TypeBundle type_bundles = TypeBundle::All;
    // Waits for a connection as long as it takes.
    bool load_in_background = false;
    LoadQueueType queue_type = LoadQueueType::Common;
    BundleOperationType op_type = BundleOperationType::Load;
};

struct BundlesLoadEndArgs {
    BundleParameters parameters;
    std::string error; // empty after a success
    float duration_in_seconds = 0;
};

class IBundlesLoadingFacade {
public:
    virtual ~IBundlesLoadingFacade() = default;

    // Around every operation that has bundles.
    engine::Event<const BundleParameters&> LoadStart;
    engine::Event<const BundlesLoadEndArgs&> LoadEnd;

    // The answer is empty after a success; else "Timeout", "ConnectionError", "FetchError" or another reason.
    virtual engine::Task<std::string> RunOperationBundles(BundleParameters parameters) = 0;
    engine::Task<std::string> LoadBundles(BundleParameters parameters) {
        parameters.op_type = BundleOperationType::Load;
        return RunOperationBundles(std::move(parameters));
    }
    // To the device only.
    engine::Task<std::string> PreLoadBundles(BundleParameters parameters) {
        parameters.op_type = BundleOperationType::Preload;
        return RunOperationBundles(std::move(parameters));
    }
    // A bundle stays as long as another pack has it.
    engine::Task<std::string> UnloadBundles(BundleParameters parameters) {
        parameters.op_type = BundleOperationType::Unload;
        return RunOperationBundles(std::move(parameters));
    }
    virtual bool IsBundleLoaded(const std::string& guid) const = 0;

    // --- the server's list of addresses, and the build's own list ---
    virtual bool IsBundlesFetched() const = 0;
    virtual bool IsBundlesFetchedInternal() const = 0;
    virtual references::OperationPointer FetchBundles() = 0;
    virtual references::OperationPointer InternalFetchBundles() = 0;
};

// The GUIDs of those references that match any of the flags, once for each that they match.
std::vector<std::string> GetGuidsFilteredByType(const std::vector<references::BundleReference>& references,
                                                TypeBundle type, references::Dependencies dependencies);

// --- one at a time, with a line in the log when it fails ---

engine::Task<bool> LoadBundle(references::BundleReference reference);
engine::Task<bool> UnloadBundle(references::BundleReference reference);
// Null when there is no such asset.
engine::Task<std::shared_ptr<engine::Asset>> LoadAsset(references::ResourceReference reference);
template <class T>
engine::Task<std::shared_ptr<T>> LoadResource(references::ResourceReference reference) {
    co_return std::dynamic_pointer_cast<T>(co_await LoadAsset(std::move(reference)));
}
engine::Task<> UnloadResource(references::ResourceReference reference);

// --- giving up ---

// Looked at by whoever works for somebody who may go away meanwhile.
class ICancelToken {
public:
    virtual ~ICancelToken() = default;
    virtual bool Cancel() const = 0;
};
class UniversalCancelToken final : public ICancelToken {
public:
    bool Cancel() const override { return is_cancelled_; }
    void Abort() { is_cancelled_ = true; }
    // For who has nothing to cancel.
    static const std::shared_ptr<ICancelToken>& None();

private:
    bool is_cancelled_ = false;
};

} // namespace bundles::loading
