/*
 * Adds the manager of offline play to the container, which can then also hand it out as a memento
 * controller.
 */
#include "game/game_analytics/offline/room.h"

#include "game/game_analytics/offline/playing_offline_manager.h"

namespace game_analytics::offline {

void RegisterServices(engine::Container& services) {
    services.Add<PlayingOfflineManager>().As<core::serialize::IMementoController>();
}

} // namespace game_analytics::offline
