#include "game/game_foundation/api/types.h"

#include "game/game_foundation/api/animations.h"
#include "game/game_foundation/api/serializable_dictionary.h"
#include "game/game_foundation/api/state_machine_behaviour.h"
#include "game/game_foundation/api/touches.h"
#include "game/game_foundation/engine_events/frame_rate.h"
#include "game/game_foundation/features_activator/components.h"
#include "game/game_foundation/helpers/effects.h"

void game_foundation::RegisterTypes(engine::TypeList& types) {
    types.Add<touches::ColliderEventListener, touches::TouchBlockObjectMarkup>(
        "touches", {"ColliderEventListener", "TouchBlockObjectMarkup"});
    types.Add<models::SerializableSpriteDictionary, models::CommonStateMachineBehaviour>(
        "models", {"SerializableSpriteDictionary", "CommonStateMachineBehaviour"});
    types.Add<helpers::AnimationEventListener, helpers::RotationComponent, helpers::ComplexAnimationByCurvesComponent,
              helpers::SpriteRendererGroupComponent, helpers::ParticleSystemRendererGroupComponent,
              helpers::InvertedUIMask, helpers::TrailRenderer_ClearOnDisable>(
        "helpers", {"AnimationEventListener", "RotationComponent", "ComplexAnimationByCurvesComponent",
                    "SpriteRendererGroupComponent", "ParticleSystemRendererGroupComponent", "InvertedUIMask",
                    "TrailRenderer_ClearOnDisable"});
    types.Add<engine_events::FPSDisplay, engine_events::FPSMeter>("engine_events", {"FPSDisplay", "FPSMeter"});
    types.Add<features_activator::ActivatableFeatureComponent, features_activator::ClickableActivatableFeatureComponent,
              features_activator::EnabledFeatureComponent>(
        "features_activator",
        {"ActivatableFeatureComponent", "ClickableActivatableFeatureComponent", "EnabledFeatureComponent"});
}
