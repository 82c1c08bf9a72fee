// The scenario "LoadBundles" sees to it that a pack of content is on the device and loaded.
#pragma once

#include "game/packs/api/configs.h"

namespace screens {

struct LoadBundlesScenarioResult {
    // The pack is there.
    bool result = false;
};

struct LoadBundlesScenarioModel {
    packs::configs::BundleReferencesPackModel bundles_to_load;
    // Else it is tried until it succeeds.
    bool can_be_skipped = true;
    // When its windows have gone; with none when it was ended from outside. May be left out.
    std::function<void(std::optional<LoadBundlesScenarioResult>)> on_complete;
};

} // namespace screens
