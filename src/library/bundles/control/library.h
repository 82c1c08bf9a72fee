// The parts of the library that all its controls use.
#pragma once

#include "engine/assets/assets.h"
#include "library/bundles/delivery/fetch.h"
#include "library/bundles/delivery/mock.h"
#include "library/core/runtime/holders.h"

namespace bundles::control {

using delivery::OperationPointer;
using Logger = std::shared_ptr<core::logging::ILogging>;

// A queue of bundles: one loads at a time, in the order in which they joined.
class LoadQueue {
public:
    // A place in the queue, for as long as it lives.
    class Place {
    public:
        explicit Place(LoadQueue& queue) : queue_(queue) { queue_.places_.push_back(this); }
        ~Place() { std::erase(queue_.places_, this); }
        Place(const Place&) = delete;
        bool IsFirst() const { return queue_.places_.front() == this; }

    private:
        LoadQueue& queue_;
    };

private:
    std::vector<const Place*> places_;
};

struct BundleError;

struct LibraryParameters {
    engine::assets::Assets& assets;
    delivery::IServer& server;
    delivery::RequestSettings requests;
    // The text of a build manifest that takes the place of the packaged one.
    std::string manifest;
    // Without a logger the library writes a log file of its own.
    Logger logger;
    std::optional<core::logging::FilterState> filter;
    // Switches the mock mode on: nothing is asked of the server, and every bundle counts as one to download.
    std::optional<delivery::MockBundleOperationParameters> mock = {};
};

struct Library {
    explicit Library(LibraryParameters parameters);
    std::shared_ptr<delivery::IBundleDownload> CreateDownload(const delivery::BundleBuildDetails& bundle,
                                                              const references::BundleOptions& options);

    const std::optional<delivery::MockBundleOperationParameters> mock;
    delivery::MockServer mock_server;
    engine::assets::Assets& assets;
    delivery::IServer& server;
    const delivery::RequestSettings requests;
    const Logger logger;

    const std::filesystem::path bundle_resources;
    const delivery::BundleBuildManifest manifest;
    const delivery::AssetsToBundlesMap assets_to_bundles;
    delivery::AssetBundleCacheManager cache;
    core::io::DataStorage storage;
    delivery::BundleFetchController fetch;

    std::map<std::string, LoadQueue> queues;
    // Who needs a bundle in memory: the library itself, packs by their names, and other bundles by their GUIDs.
    core::runtime::HolderControl holders;
    // Raised whenever a try to download a bundle fails. More tries may follow.
    engine::Event<const BundleError&> OnErrorTryingAttemptBundleOperation;
};

} // namespace bundles::control
