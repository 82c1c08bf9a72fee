// The scenario "LoadBundles" downloads a pack of content, if it is not on the device, and loads it.
#pragma once

#include "game/packs/api/configs.h"

namespace screens {

struct LoadBundlesScenarioResult {
    // Whether the pack is loaded.
    bool result = false;
};

struct LoadBundlesScenarioModel {
    packs::configs::BundleReferencesPackModel bundles_to_load;
    // Whether the player may give up. If not, the download is repeated until it succeeds.
    bool can_be_skipped = true;
    // Called after the scenario's windows have closed. Gets none when the scenario was ended from outside. May be
    // empty.
    std::function<void(std::optional<LoadBundlesScenarioResult>)> on_complete;
};

} // namespace screens
