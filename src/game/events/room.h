// What brings the player back tomorrow: the daily puzzle, the wheel, reminders, and the calendar with its event.
#pragma once

#include "engine/base/room.h"

namespace events {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace events
