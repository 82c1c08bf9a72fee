#include "game/game_foundation/services.h"

#include "game/game_foundation/api/commands_executor.h"
#include "game/game_foundation/commands/async_processor.h"
#include "game/game_foundation/engine_events/engine_event_raiser.h"

void game_foundation::RegisterServices(engine::Container& services, engine::scene::World& world) {
    engine::scene::SceneObject& ticks = world.New("EngineEventRaiser");
    ticks.KeepAcrossScenes();
    services.AddExisting(ticks.Add<engine_events::EngineEventRaiser>()).As<engine_events::IEngineEventRaiser>();
    services.Add<commands::AsyncProcessor>().As<commands::IAsyncProcessor>();
    services.Add<commands::CommandsExecutor>().As<commands::IGlobalCommandsExecutor>();
}
