// How a stand-in calls back: never inside the call that asked, as no real service does.
//
//     AnswerLater([this, unit] { Loaded.Raise(unit); }, behaviour.seconds_of_loading);
#pragma once

#include <functional>

namespace stand_ins {

// Calls `answer` after so many seconds of real time; 0 is the next frame. Answers that are due in the same frame keep
// their order. Those that still wait when the program ends are dropped before any service is destroyed.
void AnswerLater(std::function<void()> answer, float seconds = 0);

} // namespace stand_ins
