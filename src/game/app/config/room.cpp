/*
 * Registers the project config, version, force-update and migration services, and ties their
 * start-up work to startup entries. Registering runs none of that work: AddEntry is handed a
 * function whose parameters are the services it works on.
 */
#include "game/app/config/room.h"

#include "game/app/api/server_configs.h"
#include "game/app/api/startup.h"
#include "game/app/config/device_set_up.h"
#include "game/app/config/force_update_manager.h"
#include "game/app/config/library_set_up.h"
#include "game/app/config/previous_edition.h"
#include "game/app/config/project_config.h"
#include "game/app/config/version_manager.h"

namespace app::config {

using startup::AddEntry;
using startup::Entry;

// Passes the code of the running program, not that of the installed version which the profile
// keeps.
static void ForceUpdateModuleInit(server_configs::IServerConfigsManager& configs, versions::IVersionManager& versions,
                                  force_update::ForceUpdateManager& updates) {
    updates.Initialize(configs.GetConfig<force_update::ForceUpdateDataModel>("force_update_config"),
                       versions.CurrentVersionCode());
}

void RegisterServices(engine::Container& services) {
    library_modules::RegisterServices(services);
    library_modules::ConnectDeviceModules(services);
    services.Add<project_config::CustomProjectConfig>().As<project_config::IProjectConfig>();
    services.Add<project_config::ICustomBuildParametersManager>();

    services.Add<versions::DeviceVersionProvider>();
    // It is a memento controller too, since the versions it holds are read from a saved memento
    // and written back to one.
    services.Add<versions::VersionManager>().As<versions::IVersionManager>().As<core::serialize::IMementoController>();
    // Marks the profile of this start as migrated. From then on `VersionManager::Run` marks a
    // profile that arrives later by itself.
    AddEntry(services, Entry::MigrationCompleted,
             [](versions::IVersionManager& versions) { versions.MigrationCompleted(); });

    services.Add<force_update::ForceUpdateManager>().As<force_update::IForceUpdateManager>();
    AddEntry(services, Entry::ForceUpdateModuleInit, ForceUpdateModuleInit);

    services.Add<migration::CocosMigrationManager>().As<migration::ICocosMigrationManager>();
    AddEntry(services, Entry::CocosMigrationInit, [](migration::CocosMigrationManager& ids) { ids.Init(); });
    AddEntry(services, Entry::SendPtId, migration::SendPtIdEvent);
}

} // namespace app::config
