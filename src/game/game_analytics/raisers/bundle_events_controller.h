#pragma once

#include "game/packs/api/loading.h"

namespace game_analytics::raisers {

struct BundleEventArgs {
    // "Background" while the player does not wait for it, else "Agreed".
    std::string loading_type;
    // Of the bundles that are ever downloaded, whether or not the device has them by now.
    bool is_download = false;
    std::string references;
    std::int32_t size = 0;

    packs::loading::BundleParameters load_start_args;
    // None until it has ended.
    std::optional<packs::loading::BundlesLoadEndArgs> load_end_args;

    const std::string& PackName() const { return load_start_args.pack_name; }
};

// Follows every load and preload that starts while it exists. The end comes with the figures of the start.
class BundleEventsController {
public:
    explicit BundleEventsController(packs::loading::IBundlesLoadingFacade& loading);

    engine::Event<const BundleEventArgs&> LoadStart, LoadEnd;

private:
    void HearStart(const packs::loading::BundleParameters& operation);
    void HearEnd(const packs::loading::BundlesLoadEndArgs& end);

    std::vector<BundleEventArgs> pending_;
    engine::Subscriptions subscriptions_;
};

} // namespace game_analytics::raisers
