#pragma once

#include <string>

#include "engine/base/room.h"

namespace engine::assets {
class Assets;
}

namespace stand_ins::collector {

// A `Collector` that answers the shipped addresses and writes what it gets into the device's "StandIns" folder.
void RegisterServices(engine::Container& services);

// The secret with which the game signs its events, from its packaged settings. Empty when they have none.
std::string SharedSecret(engine::assets::Assets& resources);

} // namespace stand_ins::collector
