/*
 * Makes the diagnostics available to the program: its configuration types go into the engine's
 * type list, and its sessions controller and its center's module into the container of services.
 */
#include "library/diagnostics/room.h"

#include "engine/files/preferences.h"
#include "library/core/modules/catalogue.h"
#include "library/diagnostics/controller.h"

namespace diagnostics {

void RegisterTypes(engine::TypeList& types) {
    types.Add<core::modules::ModuleConfig<Config>, LoggerConfigurationData>();
}

void RegisterServices(engine::Container& services) {
    services.Add<SessionsController>([](engine::Container& services) {
        return std::make_unique<SessionsController>(services.Get<engine::files::Preferences>());
    });
    core::modules::AddModule<DiagnosticCenterController>(services);
}

} // namespace diagnostics
