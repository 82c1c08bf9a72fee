/*
 * Registers the config services and the start entry that fills them, first from the package and
 * then, unless the project asks for local configs, from the server.
 */
#include "game/app/server_configs/room.h"

#include "game/app/api/project_config.h"
#include "game/app/api/startup.h"
#include "game/app/server_configs/local_configs_provider.h"
#include "game/app/server_configs/server_configs_manager.h"

namespace app::server_configs {

static engine::Task<> ServerConfigsInit(ServerConfigsManager& configs, project_config::IProjectConfig& project) {
    using enum ServerConfigsManager::Source;
    configs.Initialize(project.UseLocalConfig() ? LocalOnly : Server);
    // The task is handed back, so the entry ends only when the update does.
    return configs.UpdateConfigs();
}

void RegisterServices(engine::Container& services) {
    services.Add<LocalConfigsProvider>().As<ILocalConfigsProvider>();
    services.Add<ServerConfigsManager>().As<IServerConfigsManager>();
    startup::AddEntry(services, startup::Entry::ServerConfigsInit, ServerConfigsInit);
}

} // namespace app::server_configs
