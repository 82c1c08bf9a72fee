/*
 * Registers the types of the flying effects, the asset that lists their templates, and the
 * services that play them.
 */
#include "game/render/flights/room.h"

#include "engine/assets/registration.h"
#include "game/render/flights/effects_manager.h"
#include "game/render/flights/movers.h"

namespace render {

void RegisterFlightTypes(engine::TypeList& types) {
    // `Mover` and `MoveParticlesComponent` are not listed, because they are abstract and no
    // template can hold one itself.
    types.Add<UiParticlesDataProvider, MoveBySpeedParticlesComponent, MoveByCurveParticlesComponent,
              MoveParticleTrailComponent, AmountComponent>();
}

void RegisterFlightServices(engine::Container& services) {
    engine::assets::RegisterDataAssetResource<UiParticlesDataProvider>(
        services, services.Get<engine::assets::Assets>(), "Configs/DynamicEffects/UiParticlesDataProvider");
    services.Add<UiParticlesFactory>();
    services.Add<DynamicEffectsManager>().As<IDynamicEffectsManager>();
}

} // namespace render
