/*
 * Registers the facade under two interfaces, one for the game and one through which its data is
 * saved and restored.
 */
#include "game/economy/ungiven_rewards/room.h"

#include "engine/base/container.h"
#include "game/economy/ungiven_rewards/facade.h"

namespace economy::ungiven_rewards {

void RegisterServices(engine::Container& services) {
    services.Add<ProcessUngivenRewardsModuleFacade>()
        .As<IProcessUngivenRewardsModuleFacade>()
        .As<core::serialize::IMementoController>();
}

} // namespace economy::ungiven_rewards
