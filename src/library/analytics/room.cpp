/*
 * Hooks the analytics hub into the engine: one function adds its config and editor settings to the
 * type list, the other adds its controller to the services.
 */
#include "library/analytics/room.h"

#include "library/analytics/description/editor_settings.h"
#include "library/analytics/module/controller.h"
#include "library/core/modules/catalogue.h"

namespace analytics {

void RegisterTypes(engine::TypeList& types) {
    types.Add<core::modules::ModuleConfig<Config>, description::AnalyticsEditorSettings>();
}

void RegisterServices(engine::Container& services) { core::modules::AddModule<AnalyticServicesController>(services); }

} // namespace analytics
