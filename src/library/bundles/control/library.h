// The parts of the library that all its controls use.
#pragma once

#include "engine/assets/assets.h"
#include "library/bundles/delivery/fetch.h"
#include "library/core/runtime/holders.h"

namespace bundles::control {

using delivery::OperationPointer;
using Logger = std::shared_ptr<core::logging::ILogging>;

// Lets one at a time through, in the order in which they came.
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

struct LibraryParameters {
    engine::assets::Assets& assets;
    delivery::IServer& server;
    delivery::RequestSettings requests;
    // The text of a build manifest that takes the place of the packaged one.
    std::string manifest;
    // Without one the library writes a log file of its own.
    Logger logger;
    std::optional<core::logging::FilterState> filter;
};

struct Library {
    explicit Library(LibraryParameters parameters);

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
    // A bundle's GUID, and why a try to fetch it has failed. There may be more tries.
    engine::Event<const std::string&, const std::string&> OnErrorTryingAttemptBundleOperation;
};

} // namespace bundles::control
