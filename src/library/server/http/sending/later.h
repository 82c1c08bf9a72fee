// Pauses and time-outs.
#pragma once

#include "engine/waiting/task.h"

namespace server::http {

// Calls once after so many seconds of real time, unless the result is let go before. Time in which the game is away
// does not count: no request could go on in it.
engine::Routine CallAfter(float seconds, std::function<void()> callback);

// The real time in seconds since the program began.
float Now();

} // namespace server::http
