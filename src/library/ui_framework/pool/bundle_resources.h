// Creates pooled copies of templates that are in content bundles.
#pragma once

#include "engine/waiting/task.h"
#include "library/bundles/references/loading.h"
#include "library/ui_framework/pool/pool_manager.h"

namespace ui_framework::pool {

// Null, with an error in the log, when the template can't be loaded or the parent is gone by then.
engine::Task<engine::Ref<SceneObject>> InstantiateAsync(bundles::references::SceneObjectReference reference,
                                                        SceneObject* parent = nullptr, PoolIdentifier pool = {});

} // namespace ui_framework::pool
