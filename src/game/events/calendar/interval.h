// The windows of time of one interval description, numbered from 0. A window includes both of its ends.
#pragma once

#include "game/events/api/calendar_data.h"

namespace events::calendar {

class CalendarIntervalController {
public:
    explicit CalendarIntervalController(CalendarIntervalDescriptionDataModel description)
        : description_(std::move(description)) {}

    // Whether the start date could be read. Without one, no window ever opens.
    bool IsDataValid() const { return description_.start_date.IsValid(); }
    bool IsCustomEventDuration() const { return description_.is_custom_event_duration; }
    // The length of a window.
    engine::TimeSpan GetStartEventInterval() const { return description_.duration.TimeSpan(); }
    engine::TimeSpan GetEventDuration() const { return description_.event_duration.TimeSpan(); }

    struct Window {
        engine::DateTime start;
        int number = 0;
    };
    enum class OpenWindow { Counts, IsSkipped };
    // The latest window that has begun, or else the first.
    Window FindActualStartDate(engine::DateTime time, OpenWindow open_window) const;
    // The number of the window that is open at that time.
    std::optional<int> GetIntervalNumber(engine::DateTime time) const;
    // The seconds that an activation at that time would last; 0 outside the windows.
    int GetEstimatedDuration(engine::DateTime time) const;
    // None after the only window, and also between two windows that recur.
    std::optional<engine::TimeSpan> GetTimeToNextInterval(engine::DateTime time) const;

private:
    std::optional<Window> WindowAround(engine::DateTime time) const;

    CalendarIntervalDescriptionDataModel description_;
};

} // namespace events::calendar
