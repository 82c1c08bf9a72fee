#pragma once

#include "game/game_foundation/timers/timers.h"

namespace events {

// The countdown to a daily feature's next day. Every day has a new one; the old one stops.
using ResetTimer = std::shared_ptr<game_foundation::timers::ITimerControllerReadOnly>;
using ResetTimerValue = ui_framework::values::IDynamicValueModelReadonly<ResetTimer>;

} // namespace events
