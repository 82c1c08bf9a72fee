#include "library/ui_framework/pool/bundle_resources.h"

#include "engine/scene/world.h"
#include "library/core/app/texts.h"
#include "library/ui_framework/pool/conditions.h"

namespace ui_framework::pool {

bool BundleCondition::ValidateTemplate(const SceneObject&, std::string_view asset_guid) const {
    return IsContainsAsset(bundle, std::string(asset_guid));
}

engine::Task<engine::Ref<SceneObject>> InstantiateAsync(bundles::references::SceneObjectReference reference,
                                                        SceneObject* parent, PoolIdentifier pool) {
    const engine::Ref<SceneObject> place = parent;
    const auto fail = [&](const std::string& reason) -> engine::Ref<SceneObject> {
        engine::LogError("pool.InstantiateAsync", reference.Guid() + ": " + reason);
        return nullptr;
    };
    const auto loading = LoadResource(reference);
    const auto end = co_await core::tasks::WaitDataTask(*loading);
    if (!core::tasks::IsSuccess(end.Status)) co_return fail(core::app::ToText(end.Result));
    const auto asset = std::dynamic_pointer_cast<engine::scene::Template>(end.Result.Object<engine::Asset>());
    if (!asset || !asset->Root()) co_return fail("it is no template");
    if (parent && !place) co_return fail("its parent is gone");
    co_return PoolManager::Current().Instantiate(*asset->Root(), place.Get(), pool, reference.Guid());
}

} // namespace ui_framework::pool
