#include "game/game_foundation/services.h"

#include "engine/scene/world.h"
#include "game/game_foundation/api/commands_executor.h"
#include "game/game_foundation/commands/async_processor.h"
#include "game/game_foundation/dynamic_properties/dynamic_properties_container.h"
#include "game/game_foundation/engine_events/engine_event_raiser.h"
#include "game/game_foundation/expressions/game_functions.h"
#include "game/game_foundation/features_activator/features_activator.h"
#include "game/game_foundation/user_data/user_profile_data_provider.h"

void game_foundation::RegisterServices(engine::Container& services) {
    engine::scene::SceneObject& ticks = services.Get<engine::scene::World>().New("EngineEventRaiser");
    ticks.KeepAcrossScenes();
    services.AddExisting(ticks.Add<engine_events::EngineEventRaiser>()).As<engine_events::IEngineEventRaiser>();
    services.Add<commands::AsyncProcessor>().As<commands::IAsyncProcessor>();
    services.Add<commands::CommandsExecutor>().As<commands::IGlobalCommandsExecutor>();

    services.Add<dynamic_properties::DynamicPropertiesContainer>()
        .As<dynamic_properties::IDynamicPropertiesContainer>();
    services.Add<expressions::GameFunctions>().As<expressions::FunctionProvider>();
    services.Add<expressions::ExpressionsEvaluator>().As<expressions::IExpressionsEvaluator>();
    services.Add<user_data::UserProfileDataProvider>().As<user_data::IUserProfileDataProvider>();
    services.Add<features_activator::FeaturesActivator>().As<features_activator::IFeaturesActivator>();
}
