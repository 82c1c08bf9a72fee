/*
 * Tells the engine which component and asset types the game has, and fills the container with the
 * game's services under their interfaces. The two functions share no state here. RegisterServices
 * does not only add entries: it also creates a scene object at once, so the container must be able
 * to supply a World before it is called.
 */
#include "game/game_foundation/room.h"

#include "engine/base/container.h"
#include "engine/scene/world.h"
#include "game/game_foundation/clock/time_provider.h"
#include "game/game_foundation/commands/async_processor.h"
#include "game/game_foundation/commands/commands_executor.h"
#include "game/game_foundation/custom_events/custom_events_manager.h"
#include "game/game_foundation/dynamic_properties/dynamic_properties_container.h"
#include "game/game_foundation/engine_events/engine_event_raiser.h"
#include "game/game_foundation/engine_events/frame_rate.h"
#include "game/game_foundation/expressions/game_functions.h"
#include "game/game_foundation/features_activator/components.h"
#include "game/game_foundation/features_activator/features_activator.h"
#include "game/game_foundation/helpers/animations.h"
#include "game/game_foundation/helpers/effects.h"
#include "game/game_foundation/models/serializable_dictionary.h"
#include "game/game_foundation/models/state_machine_behaviour.h"
#include "game/game_foundation/touches/touches.h"
#include "game/game_foundation/user_data/user_profile_data_provider.h"

namespace game_foundation {

void RegisterTypes(engine::TypeList& types) {
    types.Add<touches::ColliderEventListener, touches::TouchBlockObjectMarkup>();
    // SerializableDictionary is a template, so a dictionary of another value type is a type of its
    // own and needs its own entry.
    types.Add<models::SerializableSpriteDictionary, models::CommonStateMachineBehaviour>();
    // RendererGroup is not in the list because its FindRenderers is pure virtual and it cannot be
    // created itself; its sprite and particle variants stand here instead.
    types.Add<helpers::AnimationEventListener, helpers::RotationComponent, helpers::ComplexAnimationByCurvesComponent,
              helpers::SpriteRendererGroupComponent, helpers::ParticleSystemRendererGroupComponent,
              helpers::InvertedUIMask, helpers::TrailRenderer_ClearOnDisable>();
    types.Add<engine_events::FPSDisplay, engine_events::FPSMeter>();
    types.Add<features_activator::ActivatableFeatureComponent, features_activator::ClickableActivatableFeatureComponent,
              features_activator::EnabledFeatureComponent>();
}

void RegisterServices(engine::Container& services) {
    services.Add<clock::TimeProvider>().As<clock::ITimeProvider>();
    services.Add<custom_events::CustomEventsManager>().As<custom_events::ICustomEventsManager>();
    services.Add<custom_events::CustomEventHandlersFactory>().As<custom_events::ICustomEventHandlersFactory>();

    // A component needs an object to live on, so the event raiser gets one of its own instead of
    // being made by the container like the other services.
    engine::scene::SceneObject& ticks = services.Get<engine::scene::World>().New("EngineEventRaiser");
    // The container refers to the raiser from here on, so its object has to outlast a change of
    // scene.
    ticks.KeepAcrossScenes();
    // Add puts the component on the object, and AddExisting registers that same instance. A plain
    // Add to the container would not tie the service to this object.
    services.AddExisting(ticks.Add<engine_events::EngineEventRaiser>()).As<engine_events::IEngineEventRaiser>();
    services.Add<commands::AsyncProcessor>().As<commands::IAsyncProcessor>();
    services.Add<commands::CommandsExecutor>().As<commands::IGlobalCommandsExecutor>();

    services.Add<dynamic_properties::DynamicPropertiesContainer>()
        .As<dynamic_properties::IDynamicPropertiesContainer>();
    services.Add<expressions::GameFunctions>().As<expressions::FunctionProvider>();
    services.Add<expressions::ExpressionsEvaluator>().As<expressions::IExpressionsEvaluator>();
    // Entered under two interfaces, as is FeaturesActivator below. IMementoController therefore
    // has two services behind it, and a further one with saved state would be added in the same
    // way.
    services.Add<user_data::UserProfileDataProvider>()
        .As<user_data::IUserProfileDataProvider>()
        .As<core::serialize::IMementoController>();
    services.Add<features_activator::FeaturesActivator>()
        .As<features_activator::IFeaturesActivator>()
        .As<core::serialize::IMementoController>();
}

} // namespace game_foundation
