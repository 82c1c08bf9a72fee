/*
 * Builds the bundle library from the collected settings and hands it out.
 */
#include "game/bundles/loading/controller.h"

namespace bundles::loading {

void BundleResourcesController::Initialize() {
    // The manifest is taken out here, so a second call builds without it.
    module_ = control::BundleResourcesManager::Build(
        {assets_, server_, settings_, std::exchange(external_manifest_, {}), logger_, filter_});
}

control::BundleResourcesManager& BundleResourcesController::Module() const {
    if (!module_) throw engine::StateError("the bundle library is not there yet");
    return *module_;
}

} // namespace bundles::loading
