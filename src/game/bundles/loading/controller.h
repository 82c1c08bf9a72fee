#pragma once

#include "library/bundles/control/manager.h"

namespace bundles::loading {

// Makes the bundle library, once the game has said how, and keeps it.
class BundleResourcesController {
public:
    BundleResourcesController(engine::assets::Assets& assets, delivery::IServer& server)
        : assets_(assets), server_(server) {}

    // --- before `Initialize` ---
    void SetRequestSettings(delivery::RequestSettings settings) { settings_ = std::move(settings); }
    // Takes the place of the packaged build manifest.
    void SetExternalManifest(std::string manifest) { external_manifest_ = std::move(manifest); }
    void SetLogger(control::Logger logger, std::optional<core::logging::FilterState> filter = {}) {
        logger_ = std::move(logger);
        filter_ = filter;
    }

    void Initialize();
    // Throws `StateError` before that.
    control::BundleResourcesManager& Module() const;

private:
    engine::assets::Assets& assets_;
    delivery::IServer& server_;
    delivery::RequestSettings settings_;
    std::string external_manifest_;
    control::Logger logger_;
    std::optional<core::logging::FilterState> filter_;
    std::shared_ptr<control::BundleResourcesManager> module_;
};

} // namespace bundles::loading
