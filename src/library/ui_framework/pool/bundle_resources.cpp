#include "library/ui_framework/pool/bundle_resources.h"

#include "engine/scene/world.h"
#include "library/core/app/texts.h"
#include "library/ui_framework/pool/conditions.h"

namespace ui_framework::pool {

bool BundleCondition::ValidateTemplate(const SceneObject&, std::string_view asset_guid) const {
    return IsContainsAsset(bundle, std::string(asset_guid));
}

engine::Task<engine::Ref<SceneObject>> InstantiateAsync(bundles::references::SceneObjectReference reference,
                                                        SceneObject* parent, std::string pool) {
    const engine::Ref<SceneObject> place = parent;
    const auto loading = LoadResource(reference);
    const auto end = co_await core::tasks::WaitDataTask(*loading);
    const auto asset = std::dynamic_pointer_cast<engine::scene::Template>(end.Result.Object<engine::Asset>());
    if (asset && asset->Root() && (place || !parent))
        co_return PoolManager::Current().Instantiate(*asset->Root(), place.Get(), pool, reference.Guid());
    engine::LogError("pool.InstantiateAsync",
                     reference.Guid() + ": " +
                         (asset                                ? "its parent is gone"
                          : core::tasks::IsSuccess(end.Status) ? "is no template"
                                                               : core::app::ToText(end.Result)));
    co_return nullptr;
}

} // namespace ui_framework::pool
