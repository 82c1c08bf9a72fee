/*
 * Starts the library modules in a fixed order and gives them the game's settings. RegisterServices
 * adds the registry, the ids and the set-ups of four modules to the container, and adds
 * MasterModuleFacadeInitialize to the startup. That entry configures the registry, brings up the
 * start configuration first, applies the set-ups, and only then initializes the remaining modules.
 * At the end the project's log is switched to the logger of the diagnostic module, if there is
 * one.
 */
#include "game/app/config/library_set_up.h"

#include "game/app/api/project_config.h"
#include "game/app/api/sessions.h"
#include "game/app/api/startup.h"
#include "game/app/api/versions.h"
#include "game/app/config/ids_manager.h"
#include "game/game_foundation/helpers/platform.h"
#include "game/game_foundation/logger/project_logger.h"
#include "library/analytics_clients/ulvo/module/controller.h"
#include "library/core/start_configuration/start_configuration_controller.h"
#include "library/core/tasks/waiting.h"
#include "library/diagnostics/debug_ex.h"
#include "library/diagnostics/logs/log_module.h"
#include "library/remote_configs/general_configs_module.h"
#include "library/server/client/module/controller.h"

namespace app::library_modules {
namespace {

using core::start_configuration::StartConfigurationController;
using project_config::IProjectConfig;

// The project config may name another server.
struct ConfigBind final : core::start_configuration::BindParameters {
    // A missing key and a value that is not text are treated alike: both give empty text instead
    // of an error.
    std::string GetServerUrl(const engine::Dictionary& project_config) const override {
        const engine::Value* const url = project_config.Find("ServerUrl");
        return url && url->IsText() ? url->As<std::string>() : "";
    }
};

// The Build functions here take the builder and then services. This one lets the project config
// decide how much the client logs.
void BuildRlvClient(server::RlvClientBuilder& builder, IProjectConfig& project) {
    builder.SetLoggerFilter(FullLogIf(project.IsRlvLogEnabled()));
}

void BuildGeneralConfigs(remote_configs::GeneralConfigsBuilder& builder, IProjectConfig& project) {
    builder.SetLoggerFilter(FullLogIf(project.IsGeneralConfigsLogEnabled()));
}

void BuildUlvoClient(ulvo::UlvoClientBuilder& builder, IProjectConfig& project,
                     engine::files::Preferences& preferences) {
    // Set only for builds with the debug menu; otherwise the builder keeps its own default.
    if (project.IsDebugMenuEnabled()) builder.SetIsTest(true);
    builder.SetPreferences(preferences).SetLoggerFilter(FullLogIf(project.IsAnalyticEventsLogEnabled()));
}

// The start configuration is built before the set-ups of the modules are applied. So this one has an effect only if
// that module is ever built a second time.
void BuildStartConfiguration(core::start_configuration::StartConfigurationBuilder& builder) {
    builder.SetBindParameters(std::make_shared<ConfigBind>());
}

void InitDiagnosticCenter(const diagnostics::IDiagnosticCenter* center) {
    // Either the module or its log part may be missing, and both cases fall back to the console.
    // The pointer is borrowed for this call only.
    if (center && center->Logs)
        game_foundation::logger::ProjectLogger::SetLogger(center->Logs->Logger());
    else
        diagnostics::DebugEx::UseConsole();
}

// A module that fails says so in the log. Whether the game can do without it is for the entry that needs it to say.
engine::Task<> MasterModuleFacadeInitialize(IMasterModuleController& registry,
                                            project_config::ICustomBuildParametersManager& build,
                                            sessions::ISessionNumberStorage& sessions,
                                            versions::IVersionManager& versions,
                                            const std::vector<ModuleSetUp*>& set_ups) {
    using core::tasks::WaitTask;
    // This is a coroutine whose parameters are references, used again after it has waited. So the
    // services and the list of set-ups must live until the task has ended.
    core::modules::MasterModuleConfig config;
    // The logger passed here is the one in use before InitDiagnosticCenter may replace it.
    // Encryption of the data follows the release flag, as does the start configuration below.
    config.common_parameters = {.project_uid = std::string(game_foundation::helpers::PlatformConsts::app_name),
                                .application_version = versions.CurrentVersionText(),
                                .session_number = sessions.SessionNumber(),
                                .data_crypt = build.IsReleaseBuild(),
                                .logger = game_foundation::logger::ProjectLogger::GetLogger()};
    // The config must be in place before Initialize, which begins on the next line.
    registry.SetConfig(std::move(config));
    co_await WaitTask(*registry.Initialize());
    const auto modules = registry.GetModule();
    // Everything below needs this registry, so the task fails here instead of going on with a null
    // pointer.
    if (!modules) throw engine::StateError("the library modules have no registry");

    // The start configuration asks this controller for the project config.
    modules->GetModuleController<remote_configs::GeneralConfigsController>();
    const auto start = modules->GetModuleController<StartConfigurationController>();
    // The release flag is set only while the initialization has not begun. If something else has
    // already started it, the flag is left as it is, and the task just goes on to wait.
    if (!start->IsInitCompletedOrInProcess()) start->SetIsRelease(build.IsReleaseBuild());
    co_await WaitTask(*modules->InitializeModule<StartConfigurationController>());

    // Set before InitializeModules, so that modules beginning there can already find the version
    // code.
    modules->GetObserver().SetParameter(core::modules::keys::application_version_code,
                                        build.Get<int>(project_config::CustomBuildParameterNames::AppVersionCodeKey));
    // The set-ups have to come before InitializeModules, or the modules would be initialized
    // without the loggers, preferences and device services that the set-ups provide.
    for (const ModuleSetUp* const set_up : set_ups) set_up->apply(*modules);
    co_await WaitTask(*modules->InitializeModules());
    // Comes last because the diagnostic module has to be initialized before its logger is taken
    // over.
    InitDiagnosticCenter(modules->GetModule<diagnostics::IDiagnosticCenter>().get());
}

} // namespace

// False for known messages of the store that would only fill the log. A listed text counts
// wherever it stands in the message, so "Error: StoreServices init failed: NoProductsAvailable" is
// held back, while "StoreServices init failed" alone passes, as does an empty message.
bool PassesCustomLogFilter(std::string_view message) {
    constexpr std::string_view noise[]{
        "<b>Engine In-App Purchasing</b> requires <b>Engine Gaming Services</b> to have been initialized before use",
        "StoreServices init failed: PurchasingUnavailable: GoogleBillingResponseCode: ServiceUnavailable",
        "StoreServices init failed: PurchasingUnavailable: GoogleBillingResponseCode: BillingUnavailable",
        "StoreServices init failed: NoProductsAvailable",
    };
    return std::ranges::none_of(noise, [&](std::string_view text) { return message.find(text) != message.npos; });
}

void RegisterServices(engine::Container& services) {
    // Built by hand because its list of modules is gathered from the container and is not a
    // service itself.
    services.Add<IMasterModuleController>([](engine::Container& services) {
        return std::make_unique<IMasterModuleController>(services.Get<engine::assets::Assets>(),
                                                         core::modules::ModulesOf(services));
    });
    services.Add<IdsManager>().As<IIdsManager>();
    ConfigureModule<server::RlvClientController>(services, BuildRlvClient);
    ConfigureModule<remote_configs::GeneralConfigsController>(services, BuildGeneralConfigs);
    ConfigureModule<ulvo::UlvoClientController>(services, BuildUlvoClient);
    ConfigureModule<StartConfigurationController>(services, BuildStartConfiguration);
    startup::AddEntry(services, startup::Entry::MasterModuleFacadeInitialize, MasterModuleFacadeInitialize);
}

} // namespace app::library_modules
