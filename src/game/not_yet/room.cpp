#include "game/not_yet/room.h"

#include "engine/base/container.h"
#include "game/not_yet/missing_scenarios.h"

namespace not_yet {

void RegisterServices(engine::Container& services) {
    services.Add<MissingScenarios>().As<window_layer::IMissingScenarios>();
}

} // namespace not_yet
