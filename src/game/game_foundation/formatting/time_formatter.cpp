/*
 * Turns a span into text in two steps: `ClockFace` rounds it to whole seconds and splits these
 * into units, then `Short` or `Long` writes a number with its letter. The counter texts round up,
 * the item and full texts round down. The letters come from one function shared by the whole
 * program, which `SetTexts` has to supply before they can appear.
 */
#include "game/game_foundation/formatting/time_formatter.h"

#include <fmt/format.h>

#include "engine/base/numbers.h"

namespace game_foundation::formatting {
namespace {

// Created at the first call, so it does not depend on the order in which other statics are
// initialised.
std::function<std::string(std::string_view)>& TextOf() {
    static std::function<std::string(std::string_view)> text_of;
    return text_of;
}

// A number and the letter of its unit.
using Unit = TimeFormatter::TimeStringTypes;
std::string Short(std::int64_t number, Unit unit) {
    return fmt::format("{}{}", number, TimeFormatter::GetLocalizedString(unit));
}
std::string Long(std::int64_t number, Unit unit) {
    return fmt::format("{:02}{}", number, TimeFormatter::GetLocalizedString(unit));
}

struct ClockFace {
    // Counts the seconds in single precision, which hides the tiny errors of a clock.
    enum class Rounding { Up, Down };
    ClockFace(engine::TimeSpan span, Rounding rounding) {
        const float total = float(span.TotalSeconds());
        // Rounding comes before the split, so a carry reaches the larger units: 59.5 seconds
        // rounded up are 1 minute and 0 seconds. A span of 5.00000001 seconds is 5 in single
        // precision and is not raised to 6. Beyond 16777216 seconds, about 194 days, single
        // precision no longer holds each whole second.
        total_seconds =
            engine::Saturated<std::int64_t>(rounding == Rounding::Up ? std::ceil(total) : std::floor(total));
        days = total_seconds / 86400;
        hours = total_seconds / 3600 % 24;
        minutes = total_seconds / 60 % 60;
        seconds = total_seconds % 60;
    }
    std::int64_t total_seconds, days, hours, minutes, seconds;
};

} // namespace

std::string TimeFormatter::ToCounterTimeString(engine::TimeSpan span) {
    // Negative spans end here, since their units would be negative as well.
    if (span < engine::TimeSpan()) return "00:00";
    const ClockFace face(span, ClockFace::Rounding::Up);
    // The choice uses rounded values: 86399.5 seconds already show as one day and zero hours.
    if (face.days > 0) return Short(face.days, Unit::Days) + " " + Short(face.hours, Unit::Hours);
    if (face.hours > 0) return Short(face.hours, Unit::Hours) + " " + Long(face.minutes, Unit::Minutes);
    return fmt::format("{:02}:{:02}", face.minutes, face.seconds);
}

std::string TimeFormatter::ToPlumtileTimeString(engine::TimeSpan span) {
    const ClockFace face(span, ClockFace::Rounding::Up);
    // Days and negative spans are left to the counter, which rounds up in the same way.
    if (face.days > 0 || span < engine::TimeSpan()) return ToCounterTimeString(span);
    const std::string text = Long(face.minutes, Unit::Minutes) + ":" + Long(face.seconds, Unit::Seconds);
    return face.hours > 0 ? Long(face.hours, Unit::Hours) + ":" + text : text;
}

std::string TimeFormatter::ToItemTimeString(engine::TimeSpan span) {
    const ClockFace face(span, ClockFace::Rounding::Down);
    // Adds the smaller unit unless it is zero. `write` decides whether that number is padded to
    // two digits.
    const auto with = [](std::string text, std::int64_t rest, std::string (*write)(std::int64_t, Unit), Unit unit) {
        return rest > 0 ? text + " " + write(rest, unit) : text;
    };
    if (face.days > 0) return with(Short(face.days, Unit::Days), face.hours, Short, Unit::Hours);
    if (face.hours > 0) return with(Short(face.hours, Unit::Hours), face.minutes, Long, Unit::Minutes);
    if (face.minutes > 0) return with(Short(face.minutes, Unit::Minutes), face.seconds, Long, Unit::Seconds);
    // Rounding down makes half a second below zero -1, which gives an empty text, while zero still
    // shows as 0 with its letter.
    return face.total_seconds < 0 ? "" : Short(face.seconds, Unit::Seconds);
}

std::string TimeFormatter::ToFullTimeString(engine::TimeSpan span) {
    const ClockFace face(span, ClockFace::Rounding::Down);
    std::string text;
    // Compares the total and not the single unit, so zeros after the largest unit stay: exactly
    // one day also lists 0 hours, 00 minutes and 00 seconds. A total of zero or less gives an
    // empty text.
    if (face.total_seconds >= 86400) text += Short(face.days, Unit::Days);
    if (face.total_seconds >= 3600) text += " " + Short(face.hours, Unit::Hours);
    if (face.total_seconds >= 60) text += " " + Long(face.minutes, Unit::Minutes);
    if (face.total_seconds > 0) text += " " + Long(face.seconds, Unit::Seconds);
    return text;
}

std::string TimeFormatter::GetLocalizedString(TimeStringTypes type) {
    // Indexed by the enum's value, so the terms have to stay in the order of `TimeStringTypes`.
    // Until a source of texts is set, numbers appear without letters.
    static constexpr const char* terms[] = {"", "Utilities/Timer_Short_Day", "Utilities/Timer_Short_Hour",
                                            "Utilities/Timer_Short_Min", "Utilities/Timer_Short_Sec"};
    return type == TimeStringTypes::Unknown || !TextOf() ? "" : TextOf()(terms[int(type)]);
}

void TimeFormatter::SetTexts(std::function<std::string(std::string_view)> text_of) { TextOf() = std::move(text_of); }

} // namespace game_foundation::formatting
