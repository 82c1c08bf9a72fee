/*
 * Finds the bundle for a window token, waits until it is loaded, and fails the task if the loading
 * reports an error.
 */
#pragma once

#include "game/packs/api/configs.h"
#include "game/packs/api/loading.h"

namespace window_layer {

// Loads the content bundle with a window's template before the window is created.
class ViewLoadStrategy final : public ui_framework::windows::ILoadStrategy {
public:
    ViewLoadStrategy(packs::configs::WindowsBundlesBundlesConfig& config,
                     packs::loading::IBundlesLoadingFacade& bundles)
        : config_(config), bundles_(bundles) {}

    // The token is taken by value because the coroutine still needs it after the wait, when the
    // caller's string may be gone.
    engine::Task<> LoadWindow(std::string window_token) override {
        const std::string error = co_await packs::loading::LoadBundles(
            bundles_, {config_.GetBundleReferenceByType(window_token)}, window_token);
        // An empty text means success. Throwing keeps an awaiting caller from going on without the
        // template.
        if (!error.empty()) throw engine::StateError("the bundle of window " + window_token + " is missing: " + error);
    }

private:
    const packs::configs::WindowsBundlesBundlesConfig& config_;
    packs::loading::IBundlesLoadingFacade& bundles_;
};

} // namespace window_layer
