#pragma once

#include "game/packs/api/loading.h"

namespace game_analytics::raisers {

struct BundleEventArgs {
    // "Background" when the player does not wait for the operation, else "Agreed".
    std::string loading_type;
    // Whether the operation has downloadable bundles, their ids and the sum of their sizes. Bundles that are already on
    // the device count too.
    bool is_download = false;
    std::string references;
    std::int32_t size = 0;

    packs::loading::BundleParameters load_start_args;
    // None until the operation has ended.
    std::optional<packs::loading::BundlesLoadEndArgs> load_end_args;

    const std::string& PackName() const { return load_start_args.pack_name; }
};

// Reports the start and the end of every load and preload, both with the figures of its downloadable bundles.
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
