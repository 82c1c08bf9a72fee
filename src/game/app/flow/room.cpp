/*
 * Puts the services for links, start flow, scenarios, navigation and quitting into the container,
 * each under its interface. Links and start flow also need settings from configs, so their
 * Initialize calls are bound to startup entries instead of running during registration.
 */
#include "game/app/flow/room.h"

#include "game/app/api/project_config.h"
#include "game/app/api/server_configs.h"
#include "game/app/api/startup.h"
#include "game/app/flow/coming_soon_manager.h"
#include "game/app/flow/deep_links_facade.h"
#include "game/app/flow/navigation_facade.h"
#include "game/app/flow/quit_manager.h"
#include "game/app/flow/self_acting_scenarios_manager.h"
#include "game/app/flow/start_flow_facade.h"

namespace app::flow {
namespace {

// The switch is read once, when the entry runs. A config that changes afterwards does not turn the
// logs on or off.
void DeepLinksInitialization(deep_links::DeepLinksFacade& links, project_config::IProjectConfig& config) {
    using Logs = deep_links::DeepLinksFacade::Logs;
    links.Initialize(config.IsDeepLinksLogsEnabled() ? Logs::On : Logs::Off);
}

void InitializeStartFlow(server_configs::IServerConfigsManager& configs, start_flow::StartFlowModuleFacade& flow) {
    flow.Initialize(configs.GetConfig<start_flow::StartFlowDataProvider>("start_flow_config"));
}

} // namespace

void RegisterServices(engine::Container& services) {
    using startup::Entry;

    services.Add<deep_links::DeepLinksFacade>().As<deep_links::IDeepLinksFacade>();
    AddEntry(services, Entry::DeepLinksInitialization, DeepLinksInitialization);

    services.Add<start_flow::StartFlowModuleFacade>().As<start_flow::IStartFlowModuleFacade>();
    AddEntry(services, Entry::InitializeStartFlow, InitializeStartFlow);

    services.Add<self_acting_scenarios::SelfActingScenariosManager>()
        .As<self_acting_scenarios::ISelfActingScenariosManager>();
    services.Add<navigation::NavigationModuleFacade>().As<navigation::INavigationModuleFacade>();
    // Registered without `IMementoController`, unlike what the class would allow, which matches
    // its absence from the saved profile.
    services.Add<coming_soon::ComingSoonManager>().As<coming_soon::IComingSoonManager>();
    services.Add<quit::ApplicationQuitManager>().As<quit::IApplicationQuitManager>();
}

} // namespace app::flow
