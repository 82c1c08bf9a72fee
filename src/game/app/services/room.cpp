/*
 * Registers a group of small app services with the container, each under the interfaces by which
 * others ask for it. Some also get a start entry that configures them, from the project's settings
 * or from a server config. The services are only declared here, and their setup runs later, when
 * GameInitializer's queue reaches the entry. The place of an AddEntry call therefore does not
 * decide when its entry runs.
 */
#include "game/app/services/room.h"

#include "game/app/api/deferred_animations.h"
#include "game/app/api/project_config.h"
#include "game/app/api/server_configs.h"
#include "game/app/api/skins.h"
#include "game/app/api/startup.h"
#include "game/app/services/choose_progress_facade.h"
#include "game/app/services/coming_soon_manager.h"
#include "game/app/services/deep_links_facade.h"
#include "game/app/services/localization_facade.h"
#include "game/app/services/navigation_facade.h"
#include "game/app/services/quit_manager.h"
#include "game/app/services/self_acting_scenarios_manager.h"
#include "game/app/services/session_number_storage.h"
#include "game/app/services/start_flow_facade.h"

namespace app::services {
namespace {

using server_configs::IServerConfigsManager;

void DeepLinksInitialization(deep_links::DeepLinksFacade& links, project_config::IProjectConfig& config) {
    using Logs = deep_links::DeepLinksFacade::Logs;
    // The project's flag becomes a named value, so that the call shows what is being switched.
    links.Initialize(config.IsDeepLinksLogsEnabled() ? Logs::On : Logs::Off);
}

void InitializeStartFlow(IServerConfigsManager& configs, start_flow::StartFlowModuleFacade& flow) {
    // The config is read when the entry runs, so this entry belongs after ServerConfigsInit, which
    // brings in the server's copies. Until it has run, the main menu counts as locked.
    flow.Initialize(configs.GetConfig<start_flow::StartFlowDataProvider>("start_flow_config"));
}

void ChooseProgressInit(IServerConfigsManager& configs, choose_progress::ChooseProgressModuleFacade& choice) {
    // Like the start flow, this relies on the configs having been loaded by an earlier entry.
    choice.Init(configs.GetConfig<choose_progress::ChooseProgressConfigModel>("choose_progress_config"));
}

} // namespace

void RegisterTypes(engine::TypeList& types) { types.Add<skins::SkinsProvider>(); }

void RegisterServices(engine::Container& services) {
    using core::serialize::IMementoController;
    using startup::AddEntry;
    using startup::Entry;

    // One service under two interfaces: the entry below counts the session through the first, and
    // whatever gathers the IMementoController services finds it through the second.
    services.Add<sessions::SessionNumberStorage>().As<sessions::ISessionNumberStorage>().As<IMementoController>();
    AddEntry(services, Entry::IncSessionNumber,
             [](sessions::ISessionNumberStorage& sessions) { sessions.IncSessionNumber(); });

    services.Add<deep_links::DeepLinksFacade>().As<deep_links::IDeepLinksFacade>();
    AddEntry(services, Entry::DeepLinksInitialization, DeepLinksInitialization);

    services.Add<start_flow::StartFlowModuleFacade>().As<start_flow::IStartFlowModuleFacade>();
    AddEntry(services, Entry::InitializeStartFlow, InitializeStartFlow);

    // Also registered as an IMementoController, as is the localization below. A service that drops
    // this registration is no longer found among those controllers.
    services.Add<choose_progress::ChooseProgressModuleFacade>()
        .As<choose_progress::IChooseProgressModuleFacade>()
        .As<IMementoController>();
    AddEntry(services, Entry::ChooseProgressInit, ChooseProgressInit);

    services.Add<localization::LocalizationModuleFacade>()
        .As<localization::ILocalizationModuleFacade>()
        .As<IMementoController>();
    services.Add<self_acting_scenarios::SelfActingScenariosManager>()
        .As<self_acting_scenarios::ISelfActingScenariosManager>();
    services.Add<navigation::NavigationModuleFacade>().As<navigation::INavigationModuleFacade>();
    services.Add<coming_soon::ComingSoonManager>().As<coming_soon::IComingSoonManager>();
    // Registered directly by the type that others ask for, so it needs no As.
    services.Add<deferred_animations::IDeferredAnimationsManager>();
    services.Add<quit::ApplicationQuitManager>().As<quit::IApplicationQuitManager>();
}

} // namespace app::services
