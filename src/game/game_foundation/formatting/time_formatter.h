// Spans of time as players read them, with the letters of their language.
#pragma once

#include <functional>
#include <string>

#include "engine/base/time.h"

namespace game_foundation::formatting {

class TimeFormatter {
public:
    // 05:09, 1h 05m, 2d 3h. A second that has begun still counts: it shows 00:00 only when the time is up.
    static std::string ToCounterTimeString(engine::TimeSpan span);
    // 05m:09s, 01h:05m:09s, 2d 3h.
    static std::string ToPlumtileTimeString(engine::TimeSpan span);
    // The largest unit, and the next one when it is not zero: 45s, 1h, 1h 30m.
    static std::string ToItemTimeString(engine::TimeSpan span);
    // Every unit from days down; below a day it begins with a blank.
    static std::string ToFullTimeString(engine::TimeSpan span);

    enum class TimeStringTypes { Unknown, Days, Hours, Minutes, Seconds };
    static std::string GetLocalizedString(TimeStringTypes type);
    // Where the letters come from: the text of a term such as "Utilities/Timer_Short_Day".
    static void SetTexts(std::function<std::string(std::string_view term)> text_of);
};

} // namespace game_foundation::formatting
