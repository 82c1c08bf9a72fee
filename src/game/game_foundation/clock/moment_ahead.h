// Moments that a device has noted while its clock was ahead, and finds again after the clock was put right.
#pragma once

#include "engine/base/time.h"

namespace game_foundation::clock {

// What has happened can't lie ahead of the clock, unless the clock was wrong then. Whoever waits for a time after such
// a moment could wait for years, so it becomes the present one. True when it was changed.
inline bool RepairMomentAhead(engine::DateTime& moment, engine::DateTime now, engine::TimeSpan tolerance = {}) {
    if (moment - now <= tolerance) return false;
    moment = now;
    return true;
}

// The same for a time of the player's wall clock, which may go back by up to a day although it is always right: he
// travels, or summer time ends.
inline bool RepairWallTimeAhead(engine::DateTime& time, engine::DateTime now) {
    return RepairMomentAhead(time, now, engine::TimeSpan::Days(1));
}

} // namespace game_foundation::clock
