#pragma once

#include "engine/base/room.h"

namespace stand_ins::backend {

// A `Backend` that answers the shipped addresses and keeps its state in the device's "StandIns" folder. A test that
// plays on several devices registers one of its own afterwards.
void RegisterServices(engine::Container& services);

} // namespace stand_ins::backend
