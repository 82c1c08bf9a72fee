/*
 * Registers the chest manager under the interface for chests and under the one for saving.
 */
#include "game/economy/chests/room.h"

#include "engine/base/container.h"
#include "game/economy/chests/chests_manager.h"

namespace economy::chests {

void RegisterServices(engine::Container& services) {
    services.Add<ChestsManager>().As<IChestsManager>().As<core::serialize::IMementoController>();
}

} // namespace economy::chests
