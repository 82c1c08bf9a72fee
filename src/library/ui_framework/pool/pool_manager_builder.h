// Puts the pool manager together.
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
    // Throws `NullError` when it is missing.
    PoolManagerBuilder& WithScriptablePool(const std::shared_ptr<const ScriptablePool>& scriptable_pool);

    // No copy outlives a template that its bundle unloads, not even while it is in use. Throws `NullError` when there
    // are no bundles yet.
    PoolManagerBuilder& WithBundleResources();
    // Without one nothing is written.
    PoolManagerBuilder& WithLogger(std::shared_ptr<IDefaultLogger> logger);

    // The `Current` one from now on, in place of an earlier one.
    std::unique_ptr<PoolManager> Build() const;

private:
    std::vector<PoolScheme> schemes_;
    std::shared_ptr<bundles::references::IBundleResourcesManager> bundles_;
    std::shared_ptr<IDefaultLogger> logger_;
};

} // namespace ui_framework::pool
