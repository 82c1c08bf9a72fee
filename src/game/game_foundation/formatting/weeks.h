#pragma once

#include "engine/base/time.h"

namespace game_foundation::formatting {

// Weeks as a wall calendar has them: one begins with each Sunday, and one with the first day of the year.
inline int GetWeekNumber(engine::DateTime date) {
    const int days = date.DayOfYear() - 1;
    const int first_day_of_week = (date.DayOfWeek() + 371 - days) % 7;
    return (days + first_day_of_week) / 7 + 1;
}
inline int GetWeekNumberOfMonth(engine::DateTime date) {
    return GetWeekNumber(date) - GetWeekNumber(date - engine::TimeSpan::Days(date.Day() - 1)) + 1;
}

} // namespace game_foundation::formatting
