/*
 * Gathers schemes, a logger and optionally the bundle manager, then Build creates the PoolManager
 * from copies of them, so one builder can build several times.
 */
#include "library/ui_framework/pool/pool_manager_builder.h"

#include "library/bundles/references/bundle_library.h"

namespace ui_framework::pool {

PoolManagerBuilder& PoolManagerBuilder::WithSchemes(std::vector<PoolScheme> schemes) {
    schemes_ = std::move(schemes);
    return *this;
}
PoolManagerBuilder& PoolManagerBuilder::WithScriptablePool(
    const std::shared_ptr<const ScriptablePool>& scriptable_pool) {
    if (!scriptable_pool) throw engine::NullError("scriptablePool");
    return WithSchemes(scriptable_pool->schemes);
}
PoolManagerBuilder& PoolManagerBuilder::WithBundleResources() {
    bundles_ = bundles::references::BundleResourcesManagerProvider::Manager();
    if (!bundles_) throw engine::NullError("the bundle library is not there yet");
    return *this;
}
PoolManagerBuilder& PoolManagerBuilder::WithLogger(std::shared_ptr<IDefaultLogger> logger) {
    logger_ = std::move(logger);
    return *this;
}

std::unique_ptr<PoolManager> PoolManagerBuilder::Build() const {
    auto pools = std::make_unique<PoolManager>(schemes_, logger_);
    // The handler refers to the manager by reference. This works because the manager lives on the
    // heap and stays at its address when the unique_ptr is moved, and because the subscription is
    // kept inside the manager itself.
    if (bundles_)
        pools->unloads_ = bundles_->OnRemoveAsset.Subscribe(
            [&pools = *pools](const std::string&, std::int32_t template_id) { pools.Delete(template_id); });
    return pools;
}

} // namespace ui_framework::pool
