// Templates out of bundles: copies that wait for theirs, and the end of copies whose template is gone.
#pragma once

#include "engine/base/task.h"
#include "library/bundles/references/loading.h"
#include "library/ui_framework/pool/pool_manager.h"

namespace ui_framework::pool {

// Null, with an error in the log, when the template can't be loaded or the parent is gone by then.
engine::Task<engine::Ref<SceneObject>> InstantiateAsync(bundles::references::SceneObjectReference reference,
                                                        SceneObject* parent = nullptr, std::string pool = {});

// While it lives, no copy outlives its template: also those in use end when the template is unloaded.
class BundleResourcesBroadcastHandler {
public:
    BundleResourcesBroadcastHandler(PoolManager& pools, bundles::references::IBundleResourcesManager& bundles)
        : removals_(bundles.OnRemoveAsset.Subscribe(
              [&pools](const std::string&, std::int32_t template_id) { pools.Delete(template_id); })) {}

private:
    engine::Subscription removals_;
};

} // namespace ui_framework::pool
