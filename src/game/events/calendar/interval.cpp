/*
 * Works out by arithmetic which window a moment falls in, without changing any state.
 * `FindActualStartDate` finds a window's start and number; the other methods compare the time with
 * that window and derive the number, the duration or the wait.
 */
#include "game/events/calendar/interval.h"

#include "engine/base/numbers.h"

namespace events::calendar {

using engine::DateTime;
using engine::TimeSpan;

auto CalendarIntervalController::FindActualStartDate(DateTime time, OpenWindow open_window) const -> Window {
    const DateTime first = description_.start_date.date_time.value_or(DateTime());
    const TimeSpan period = description_.delay.TimeSpan();
    // Without a positive period there is just the first window, and a period of zero would break
    // the division below.
    if (!description_.is_recurrent || period <= TimeSpan() || time < first) return {first, 0};

    std::int64_t number = (time - first).Ticks() / period.Ticks();
    const auto start = [&] { return first + TimeSpan(number * period.Ticks()); };
    // With a delay of 24 hours and windows of 2, hour 49 gives number 2, begun at hour 48;
    // skipping the open window gives number 3 at hour 72.
    if (open_window == OpenWindow::IsSkipped && time - start() < GetStartEventInterval()) ++number;
    return {start(), engine::Saturated<int>(number)};
}

auto CalendarIntervalController::WindowAround(DateTime time) const -> std::optional<Window> {
    const Window window = FindActualStartDate(time, OpenWindow::Counts);
    if (!IsDataValid() || time < window.start || time > window.start + GetStartEventInterval()) return {};
    return window;
}

std::optional<int> CalendarIntervalController::GetIntervalNumber(DateTime time) const {
    const auto window = WindowAround(time);
    return window ? std::optional(window->number) : std::nullopt;
}

int CalendarIntervalController::GetEstimatedDuration(DateTime time) const {
    const auto window = WindowAround(time);
    if (!window) return 0;
    // Half an hour into a window of two hours, 5400 seconds are left. A custom duration may
    // outlast the window.
    const TimeSpan duration =
        IsCustomEventDuration() ? GetEventDuration() : window->start + GetStartEventInterval() - time;
    return engine::Saturated<int>(duration.TotalSeconds());
}

std::optional<TimeSpan> CalendarIntervalController::GetTimeToNextInterval(DateTime time) const {
    const DateTime start = FindActualStartDate(time, OpenWindow::IsSkipped).start;
    if (!IsDataValid()) return {};
    if (time < start) return start - time;
    return time <= start + GetStartEventInterval() ? std::optional(TimeSpan()) : std::nullopt;
}

} // namespace events::calendar
