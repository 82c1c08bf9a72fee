// Builds the pool manager.
//
//     PoolManagerBuilder::New().WithScriptablePool(schemes).WithBundleResources().Build()
#pragma once

#include "library/ui_framework/pool/pool_manager.h"

namespace bundles::references {
class IBundleResourcesManager;
}

namespace ui_framework::pool {

class PoolManagerBuilder {
public:
    static PoolManagerBuilder New() { return {}; }

    // --- the schemes; each of these replaces what was given before ---
    PoolManagerBuilder& WithScheme(PoolScheme scheme) { return WithSchemes({std::move(scheme)}); }
    PoolManagerBuilder& WithSchemes(std::vector<PoolScheme> schemes);
    // Throws `NullError` when the asset is null.
    PoolManagerBuilder& WithScriptablePool(const std::shared_ptr<const ScriptablePool>& scriptable_pool);

    // Destroys the copies of a template, even those in use, when a bundle unloads the template. Throws `NullError` when
    // the bundle library is not initialized yet.
    PoolManagerBuilder& WithBundleResources();
    // By default nothing is logged.
    PoolManagerBuilder& WithLogger(std::shared_ptr<IDefaultLogger> logger);

    // The new manager replaces `PoolManager::Current`.
    std::unique_ptr<PoolManager> Build() const;

private:
    std::vector<PoolScheme> schemes_;
    std::shared_ptr<bundles::references::IBundleResourcesManager> bundles_;
    std::shared_ptr<IDefaultLogger> logger_;
};

} // namespace ui_framework::pool
