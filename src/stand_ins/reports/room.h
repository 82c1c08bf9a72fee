#pragma once

#include "engine/base/room.h"

namespace stand_ins::reports {

// A `ReportsServer` that answers the shipped address and keeps what it gets in the device's "StandIns" folder.
void RegisterServices(engine::Container& services);

} // namespace stand_ins::reports
