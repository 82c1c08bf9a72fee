/*
 * Registers the social services with the container and ties their initialization to startup
 * entries. Each area has its own Add... function, which adds the services and names the function
 * or command to run at an entry. Where a config is needed, it is fetched by name from the server
 * configs manager and passed to the facade or manager concerned. The social network differs in its
 * flow: its command runs as a detached coroutine that announces the end of its startup step itself
 * and goes on with the login afterwards.
 */
#include "game/social/room.h"

#include "engine/waiting/time_limit.h"
#include "game/app/api/project_config.h"
#include "game/app/api/server_configs.h"
#include "game/app/api/startup.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/social/authorization/last_player.h"
#include "game/social/debug_page.h"
#include "game/social/facebook/manager.h"
#include "game/social/raisers.h"
#include "game/social/social_features/manager.h"
#include "game/social/statistics/controllers.h"
#include "game/social/user_presentation/avatar_icons.h"
#include "game/social/user_presentation/facade.h"
#include "library/accounts/facebook_login/module.h"

namespace social {
namespace {

using app::server_configs::IServerConfigsManager;
using app::startup::AddEntry;
using app::startup::Entry;
using core::serialize::IMementoController;

// --- name and avatar ---

template <class Model>
Model RequiredConfig(const IServerConfigsManager& configs, const std::string& name) {
    // Checked first so that a missing config stops with its name in the message, for example "Not
    // found config user_profile_config".
    if (!configs.HasConfig(name)) throw engine::StateError("Not found config " + name);
    return configs.GetConfig<Model>(name);
}

void InitializeUserPresentation(IServerConfigsManager& configs, user_presentation::UserPresentationFacade& facade) {
    using namespace user_presentation;
    auto profile = RequiredConfig<UserPresentationDataModel>(configs, "user_profile_config");
    auto words = RequiredConfig<UserNameGeneratorDataModel>(configs, "user_name_generator_config");
    // Both configs are fetched before this call, so when either is missing the exception leaves
    // the facade uninitialized rather than half set up.
    facade.Initialize(std::move(profile), std::move(words));
}

void AddUserPresentation(engine::Container& services) {
    using namespace user_presentation;
    services.Add<UserPresentationFacade>().As<IUserPresentationFacade>().As<IMementoController>();
    AddEntry(services, Entry::InitializeUserPresentation, InitializeUserPresentation);
}

// --- the social network ---

void BuildFacebookLogin(accounts::facebook_login::FacebookBuilder& builder, engine::outside::IFacebookSdk& sdk) {
    builder.SetSdk(sdk);
}

void AuthorizationModuleInit(authorization::IAuthorizationManager& manager) {
    manager.RegisterAuthorizationMethod(authorization::AuthorizationTypes::Facebook);
}

// Must be owned by a shared_ptr, since Run calls shared_from_this, which throws std::bad_weak_ptr
// otherwise.
class InitializeFacebookCommand final : public app::startup::InitializeCommand,
                                        public std::enable_shared_from_this<InitializeFacebookCommand> {
public:
    InitializeFacebookCommand(facebook::IFacebookWrapperManager& network, IServerConfigsManager& configs)
        : network_(network), configs_(configs) {}
    // Does not wait for Run; the startup hears of the result through OnCompleted or OnFailed.
    void Execute() override { Run().Detach(); }

private:
    engine::Task<> Run() {
        // Run is detached and still uses members after OnCompleted, when the startup may let go of
        // the command. This pointer in the coroutine's frame keeps the command alive until the
        // end.
        const auto kept = shared_from_this();
        engine::Task<> started;
        try {
            // Reading the config stands inside the try as well, so an exception from it also ends
            // in OnFailed.
            started =
                network_.Init(configs_.GetConfig<facebook::FacebookWrapperConfigModel>("facebook_wrapper_config"));
            // The game can be played without friends, and must start although the network never answers.
            co_await engine::EndsWithin(10, started);
        } catch (...) {
            game_foundation::logger::ProjectLogger::LogException(std::current_exception());
            // Leaves before RestoreLogin, so no login is restored after a failed start.
            co_return OnFailed();
        }
        // The start does not wait for the login, nor does it fail with it.
        OnCompleted();
        // If the time limit ran out first, the initialization may still be under way, and the
        // login has to wait for its end. An exception from here on comes after OnCompleted and no
        // longer reaches OnFailed.
        co_await started;
        co_await network_.RestoreLogin();
    }

    facebook::IFacebookWrapperManager& network_;
    IServerConfigsManager& configs_;
};

void AddSocialNetwork(engine::Container& services) {
    app::library_modules::ConfigureModule<accounts::facebook_login::FacebookController>(services, BuildFacebookLogin);
    services.Add<authorization::LastPlayer>();
    services.Add<authorization::AuthorizationControllersFactory>();
    services.Add<authorization::AuthorizationManager>();
    services.Add<facebook::FacebookWrapperManager>().As<facebook::IFacebookWrapperManager>().As<IMementoController>();
    services.Add<AuthorizationDebugMenu>().As<debug_menu::IDebugMenu>();
    AddEntry(services, Entry::AuthorizationModuleInit, AuthorizationModuleInit);
    AddEntry<InitializeFacebookCommand>(services, Entry::InitializeFacebook);
}

// --- achievements ---

void SocialFeaturesInit(IServerConfigsManager& configs, app::project_config::IProjectConfig& project,
                        social_features::SocialFeaturesManager& manager) {
    using namespace social_features;
    // Debug mode is on for anything but a release project.
    manager.Init(configs.GetConfig<SocialFeaturesConfigModel>("social_features_config"),
                 project.IsRelease() ? DebugMode::Off : DebugMode::On);
}

void StatisticsModuleInit(statistics::IStatisticCollectionFacade& facade) { facade.Initialize(); }

void AddAchievements(engine::Container& services) {
    using namespace statistics;
    // They run and are saved in this order.
    services.Add<GoldObtainedStatisticController>().As<IStatisticController>();
    services.Add<GoldSpentStatisticController>().As<IStatisticController>();
    services.Add<DaysPlayedStatisticController>().As<IStatisticController>();
    services.Add<MagicEyeBoosterUsedStatisticController>().As<IStatisticController>();
    services.Add<ScoreImprovedCountStatisticController>().As<IStatisticController>();
    services.Add<SolvedPuzzlesDaysRowStatisticController>().As<IStatisticController>();
    // The trackers made by AchievementsFactory read their statistics through this facade and check
    // again when its ValueChanged is raised.
    services.Add<StatisticCollectionFacade>().As<IMementoController>();

    services.Add<social_features::AchievementsFactory>();
    services.Add<social_features::SocialFeaturesManager>().As<social_features::ISocialFeaturesManager>();
    AddEntry(services, Entry::SocialFeaturesInit, SocialFeaturesInit);
    AddEntry(services, Entry::StatisticsModuleInit, StatisticsModuleInit);
}

} // namespace

void RegisterTypes(engine::TypeList& types) { types.Add<user_presentation::UserAvatarIconsProvider>(); }

void RegisterServices(engine::Container& services) {
    AddUserPresentation(services);
    AddSocialNetwork(services);
    AddAchievements(services);
    AddRaisers(services);
}

} // namespace social
