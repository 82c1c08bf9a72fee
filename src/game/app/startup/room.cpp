/*
 * Registers the game initializer and the start entries that belong to no other room: frame rate,
 * diagnostics, object pools, touches, features, currencies and the clock. Each entry is a small
 * function whose parameters name the services it needs, and the container supplies them when the
 * entry runs. Most only pass a setting or a config on to a service. PoolManagerInitialization
 * differs, as it adds a new service to the container during the start.
 */
#include "game/app/startup/room.h"

#include "engine/application/application.h"
#include "engine/assets/assets.h"
#include "engine/outside/cloud_diagnostics.h"
#include "engine/waiting/time_limit.h"
#include "game/app/api/frame_rate.h"
#include "game/app/api/library_modules.h"
#include "game/app/api/server_configs.h"
#include "game/app/startup/game_initializer.h"
#include "game/game_foundation/clock/clock.h"
#include "game/game_foundation/dynamic_properties/dynamic_properties.h"
#include "game/game_foundation/features_activator/features.h"
#include "game/game_foundation/touches/touches.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/render/api/render_manager.h"
#include "library/ui_framework/pool/pool_manager_builder.h"

namespace app::startup {
namespace {

using namespace game_foundation;
using server_configs::IServerConfigsManager;

// Several fingers, room for tweens and a screen that stays on need no setting here: they always hold.
void InitializeProjectSettings(engine::application::Application& application) {
    application.SetFrameRate(target_frame_rate);
}

engine::Task<> CloudDiagnosticInit(engine::outside::ICloudDiagnostics& cloud, library_modules::IIdsManager& ids) {
    // A device without a public id is reported with an empty one, so a missing id does not stop
    // the start.
    cloud.SetUserMetadata("static_device_id", ids.PublicDeviceId().value_or(""));
    // Done before the wait below, so it does not depend on whether the service answers.
    cloud.CaptureExceptions();
    // Diagnostics are optional, so a standard exception is logged and the entry still completes.
    // An exception of another type passes through and fails the entry.
    try {
        // No other entry needs it, so the player does not wait for a service that never answers.
        if (!co_await engine::EndsWithin(10, cloud.Initialize("production")))
            engine::LogWarning("startup.CloudDiagnostic", "Engine Services do not answer");
    } catch (const std::exception& error) {
        engine::LogError("startup.CloudDiagnostic",
                         std::string("Engine Services Initialization error: ") + error.what());
    }
}

void PoolManagerInitialization(engine::Container& services, engine::assets::Assets& assets) {
    using namespace ui_framework::pool;
    // The pool manager is made here and not in RegisterServices because it is built from a loaded
    // asset. Whatever asks the container for it has to run after this entry.
    services.AddShared<PoolManager>(
        PoolManagerBuilder::New()
            .WithScriptablePool(assets.Resource<ScriptablePool>("Configs/Pool/ScriptablePool"))
            .WithBundleResources()
            .Build());
}

void InitializeTouches(engine::scene::World& world, render::IGameRenderManager& cameras) {
    // The strategy is built around the location camera, so the render manager must be able to give
    // that camera when this entry runs.
    world.Part<touches::TouchController>().SetStrategy(
        std::make_unique<touches::Touch2DStrategy>(cameras.LocationCamera()));
}

void DynamicPropertiesInit(dynamic_properties::IDynamicPropertiesContainer& container,
                           const std::vector<dynamic_properties::IDynamicProperty*>& properties) {
    // The container supplies the list of registered properties, so a room adds one by registering
    // it and this function needs no change.
    container.AddProperties(properties);
}

void FeaturesActivatorInit(IServerConfigsManager& configs, features_activator::IFeaturesActivator& activator) {
    // Reads a server config, so the entry has to come after ServerConfigsInit. The same holds for
    // UserProfileInit below.
    activator.Initialize(
        configs.GetConfig<features_activator::FeaturesActivatorDataSettings>("features_activator_config"));
}

void UserProfileInit(IServerConfigsManager& configs, user_data::IUserProfileDataProvider& wallet) {
    wallet.Initialize(configs.GetConfig<user_data::UserProfileSettings>("user_currency_profile_config"));
}

} // namespace

void RegisterServices(engine::Container& services) {
    // AnnounceStartWindow is not an override, so the ShowStartWindow entry asks for the class
    // itself, while IGameInitializer serves those who only start the game and watch it.
    services.Add<GameInitializer>().As<IGameInitializer>();
    // These calls only store the functions. GameInitializer queues by the Entry values, so moving
    // a line here does not change when its entry runs.
    AddEntry(services, Entry::InitializeProjectSettings, InitializeProjectSettings);
    AddEntry(services, Entry::CloudDiagnosticInit, CloudDiagnosticInit);
    AddEntry(services, Entry::PoolManagerInitialization, PoolManagerInitialization);
    AddEntry(services, Entry::InitializeTouches, InitializeTouches);
    AddEntry(services, Entry::ShowStartWindow, [](GameInitializer& start) { start.AnnounceStartWindow(); });
    AddEntry(services, Entry::DynamicPropertiesInit, DynamicPropertiesInit);
    AddEntry(services, Entry::FeaturesActivatorInit, FeaturesActivatorInit);
    AddEntry(services, Entry::UserProfileInit, UserProfileInit);
    // To ask for the clock makes it.
    AddEntry(services, Entry::TimeModuleInit, [](game_foundation::clock::ITimeProvider&) {});
}

} // namespace app::startup
