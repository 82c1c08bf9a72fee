// How a stand-in calls back: never inside the call that asked, as no real service does.
//
//     AnswerLater([this, unit] { Loaded.Raise(unit); }, behaviour.seconds_of_loading);
#pragma once

#include <functional>

namespace stand_ins {

// After so many seconds of real time; 0 is the next frame. Answers that are due together come in the order in which
// they were given. At the end of the program those that still wait are dropped, before any service ends.
void AnswerLater(std::function<void()> answer, float seconds = 0);

} // namespace stand_ins
