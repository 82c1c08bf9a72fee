/*
 * Adds the render types to the type list; the names follow the order of the template arguments.
 */
#include "game/render/api/types.h"

#include "game/render/api/visual_quality.h"
#include "game/render/render_manager.h"

void render::RegisterTypes(engine::TypeList& types) {
    types.Add<RenderPipelineObject, RenderPipelineSettings, SceneObjectWorldScaler>(
        "render", {"RenderPipelineObject", "RenderPipelineSettings", "SceneObjectWorldScaler"});
}
