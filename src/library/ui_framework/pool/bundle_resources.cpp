/*
 * Loads a template from a bundle, then hands it with its GUID to the current pool manager, so that
 * conditions on bundles can be checked.
 */
#include "library/ui_framework/pool/bundle_resources.h"

#include "engine/scene/world.h"
#include "library/ui_framework/pool/conditions.h"

namespace ui_framework::pool {

bool BundleCondition::ValidateTemplate(const SceneObject&, std::string_view asset_guid) const {
    return IsContainsAsset(bundle, std::string(asset_guid));
}

engine::Task<engine::Ref<SceneObject>> InstantiateAsync(bundles::references::SceneObjectReference reference,
                                                        SceneObject* parent, PoolIdentifier pool) {
    // `parent` may be destroyed during the wait below, so afterwards only this reference is
    // followed and the pointer is just compared with null.
    const engine::Ref<SceneObject> place = parent;
    const auto pattern = co_await LoadRequired(reference);
    if (!pattern) co_return nullptr;
    if (!pattern->Root() || (parent && !place)) {
        engine::LogError("pool.InstantiateAsync",
                         reference.Guid() + (pattern->Root() ? ": its parent is gone" : ": it was unloaded"));
        co_return nullptr;
    }
    co_return PoolManager::Current().Instantiate(*pattern->Root(), place.Get(), pool, reference.Guid());
}

} // namespace ui_framework::pool
