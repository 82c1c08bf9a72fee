#pragma once

#include "library/bundles/control/manager.h"
#include "library/core/modules/module_controller.h"

namespace packs::loading {

// Makes the bundle library, once the start of the game has said how, and keeps it.
class BundleResourcesController final
    : public core::modules::ModuleController<bundles::control::BundleResourcesManager> {
public:
    BundleResourcesController(engine::assets::Assets& assets, bundles::delivery::IServer& server)
        : assets_(assets), server_(server) {}

    std::string Id() const override { return "BundleResources"; }

    // --- before `Initialize` ---
    void SetRequestSettings(bundles::delivery::RequestSettings settings) { settings_ = std::move(settings); }
    // The text of a build manifest that replaces the packaged one.
    void SetExternalManifest(std::string manifest) { external_manifest_ = std::move(manifest); }
    void SetLogger(bundles::control::Logger logger, std::optional<core::logging::FilterState> filter = {}) {
        logger_ = std::move(logger);
        filter_ = filter;
    }

private:
    engine::Task<std::shared_ptr<bundles::control::BundleResourcesManager>> StartProcessCreateModule() override {
        return bundles::control::BundleResourcesManager::Build(
            {assets_, server_, settings_, std::exchange(external_manifest_, {}), logger_, filter_});
    }

    engine::assets::Assets& assets_;
    bundles::delivery::IServer& server_;
    bundles::delivery::RequestSettings settings_;
    std::string external_manifest_;
    bundles::control::Logger logger_;
    std::optional<core::logging::FilterState> filter_;
};

} // namespace packs::loading
