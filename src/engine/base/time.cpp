/*
 * Keeps times as 100-nanosecond ticks counted from 1 January of year 1, together with a zone, and
 * converts them to calendar parts, Unix seconds, local time and text. Sums saturate or are clamped
 * instead of wrapping round. Both Format functions and ParseDateTime share WalkPattern, which
 * splits a pattern into letter runs and literal characters and leaves their meaning to its
 * callbacks. The shared state is the replaceable clock, the start time that SinceStart remembers
 * and the system's time zone data.
 */
#include "engine/base/time.h"

#include <chrono>
#include <ctime>

#include "engine/base/numbers.h"

namespace engine {
namespace {

constexpr std::int64_t ticks_per_day = 86400 * TimeSpan::ticks_per_second;
// 719162 days lie between 1 January of year 1 and 1 January 1970, where std::chrono::sys_days
// begins. CalendarDay and From use the same number in opposite directions.
constexpr std::int64_t unix_start = 719162 * ticks_per_day;

// An empty function means the system's clock. Being local, the static is also ready for calls made
// while other statics are set up.
std::function<DateTime()>& ClockInPlace() {
    static std::function<DateTime()> clock;
    return clock;
}

std::chrono::year_month_day CalendarDay(std::int64_t ticks) {
    return std::chrono::sys_days(std::chrono::days(ticks / ticks_per_day - 719162));
}

// Drops the sign, so a caller that needs one writes it. A number longer than the width stays
// whole: 7 in width 2 is "07", 123 stays "123".
std::string Padded(std::int64_t number, std::size_t width) {
    std::string text = ToText(number < 0 ? -number : number);
    return text.size() < width ? std::string(width - text.size(), '0') + text : text;
}

// Calls `letters(letter, count)` for each run of a pattern letter and `other(character)` for all else; both may stop
// it.
template <class Letters, class Other>
bool WalkPattern(std::string_view pattern, Letters letters, Other other) {
    // "yyyy-MM" calls letters('y', 4), other('-') and letters('M', 2). Letters that are not listed
    // here count as literal text.
    static constexpr std::string_view known = "dMyHhmsfz";
    for (std::size_t i = 0; i < pattern.size();) {
        const char c = pattern[i];
        // A backslash at the very end has nothing to escape and is passed on as itself.
        if (c == '\\' && i + 1 < pattern.size()) {
            if (!other(pattern[i + 1])) return false;
            i += 2;
        } else if (c == '\'') {
            // A quote that is not closed reaches to the end of the pattern.
            for (++i; i < pattern.size() && pattern[i] != '\''; ++i)
                if (!other(pattern[i])) return false;
            ++i;
        } else if (known.find(c) != std::string_view::npos) {
            const std::size_t end = std::min(pattern.find_first_not_of(c, i), pattern.size());
            if (!letters(c, int(end - i))) return false;
            i = end;
        } else {
            if (!other(c)) return false;
            ++i;
        }
    }
    return true;
}

std::int64_t LocalOffset(std::int64_t ticks, bool ticks_are_local) {
    std::time_t seconds = (ticks - unix_start) / TimeSpan::ticks_per_second;
    std::tm parts{};
    // localtime_r, unlike localtime, is not bound to read the zone anew.
    tzset(); // the player may have travelled since the last call
    localtime_r(&seconds, &parts);
    // The first lookup took local ticks for UTC, which can be wrong near a clock change. With +1
    // turning into +2 at 01:00 UTC, local 01:30 first finds +2; moved back to 23:30 UTC, it finds
    // the right +1.
    if (ticks_are_local) {
        seconds -= parts.tm_gmtoff;
        localtime_r(&seconds, &parts);
    }
    return parts.tm_gmtoff * TimeSpan::ticks_per_second;
}

} // namespace

// Rounded first, because Saturated cuts toward zero and would lose a tick where the product falls
// just short of a whole number. NaN becomes 0.
TimeSpan TimeSpan::Seconds(double seconds) { return TimeSpan(Saturated<std::int64_t>(std::round(seconds * 1e7))); }
TimeSpan TimeSpan::operator+(TimeSpan other) const { return TimeSpan(SaturatedSum(ticks_, other.ticks_)); }
TimeSpan TimeSpan::operator-(TimeSpan other) const {
    std::int64_t difference;
    // A difference can overflow only when the signs differ, so the sign of the left side tells
    // which limit was passed.
    if (__builtin_sub_overflow(ticks_, other.ticks_, &difference))
        difference = ticks_ < 0 ? std::numeric_limits<std::int64_t>::min() : std::numeric_limits<std::int64_t>::max();
    return TimeSpan(difference);
}

std::optional<DateTime> DateTime::From(int year, int month, int day, int hour, int minute, int second, TimeZone zone) {
    const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(unsigned(month)),
                                           std::chrono::day(unsigned(day))};
    const bool is_time = hour >= 0 && hour < 24 && minute >= 0 && minute < 60 && second >= 0 && second < 60;
    // The parts are also tested as they came in, since the casts above could turn a negative month
    // or day into a valid one. date.ok() refuses days such as 30 February.
    if (year < 1 || year > 9999 || month < 1 || day < 1 || !date.ok() || !is_time) return std::nullopt;
    const std::int64_t days = std::chrono::sys_days(date).time_since_epoch().count() + 719162;
    return DateTime(days * ticks_per_day + (hour * 3600LL + minute * 60 + second) * TimeSpan::ticks_per_second, zone);
}

DateTime DateTime::FromUnixSeconds(double seconds) {
    // The addition clamps, so huge values end at the first or last time there is, and NaN gives
    // the start of 1970.
    return DateTime(unix_start, TimeZone::Utc) + TimeSpan::Seconds(seconds);
}
// Subtracts while still in integers: ticks since year 1 are too large for a double to hold
// exactly.
double DateTime::UnixSeconds() const { return double(ToUtc().ticks_ - unix_start) / TimeSpan::ticks_per_second; }

int DateTime::Year() const { return int(CalendarDay(ticks_).year()); }
int DateTime::Month() const { return int(unsigned(CalendarDay(ticks_).month())); }
int DateTime::Day() const { return int(unsigned(CalendarDay(ticks_).day())); }
// Day 0 was a Monday, so Sunday is 0. 1 January 1970 gives 719163 % 7 = 4, a Thursday.
int DateTime::DayOfWeek() const { return int((ticks_ / ticks_per_day + 1) % 7); }
// From cannot fail here, as the year comes from a valid time. Only ticks are compared, so its zone
// does not matter.
int DateTime::DayOfYear() const { return int((Date().ticks_ - From(Year(), 1, 1)->ticks_) / ticks_per_day) + 1; }
DateTime DateTime::Date() const { return DateTime(ticks_ - ticks_ % ticks_per_day, zone_); }

DateTime DateTime::ToLocal() const {
    if (zone_ == TimeZone::Local) return *this;
    // Any zone but Local is read as UTC. The sum keeps the old zone, hence the new object below.
    const DateTime moved = *this + TimeSpan(LocalOffset(ticks_, false));
    return DateTime(moved.ticks_, TimeZone::Local);
}
DateTime DateTime::ToUtc() const {
    if (zone_ != TimeZone::Local) return DateTime(ticks_, TimeZone::Utc);
    const DateTime moved = *this - TimeSpan(LocalOffset(ticks_, true));
    return DateTime(moved.ticks_, TimeZone::Utc);
}

DateTime DateTime::operator+(TimeSpan span) const {
    const std::int64_t sum = SaturatedSum(ticks_, span.Ticks());
    // The sum has to saturate first: one that wrapped round could land inside the range and pass
    // the clamp unnoticed.
    return DateTime(std::clamp<std::int64_t>(sum, 0, Last().ticks_), zone_);
}

std::string Format(DateTime time, std::string_view pattern) {
    std::string text;
    const auto letters = [&](char letter, int count) {
        const std::size_t width = std::size_t(count);
        if (letter == 'y') text += count == 2 ? Padded(time.Year() % 100, 2) : Padded(time.Year(), width);
        if (letter == 'M') text += Padded(time.Month(), width);
        if (letter == 'd') text += Padded(time.Day(), width);
        if (letter == 'H') text += Padded(time.Hour(), width);
        // Hours 0 and 12 both become 12, and 13 becomes 1.
        if (letter == 'h') text += Padded((time.Hour() + 11) % 12 + 1, width);
        if (letter == 'm') text += Padded(time.Minute(), width);
        if (letter == 's') text += Padded(time.Second(), width);
        // Padded to all seven digits before the cut, so leading zeros survive: 50 milliseconds are
        // "0500000" and "fff" shows "050". The rest is cut off, not rounded.
        if (letter == 'f') text += Padded(time.Ticks() % TimeSpan::ticks_per_second, 7).substr(0, width);
        if (letter == 'z') {
            const std::int64_t offset = time.Zone() == TimeZone::Utc ? 0 : LocalOffset(time.Ticks(), true);
            // The sign is written separately, so an offset of -3:30 becomes 210 minutes and "zzz"
            // prints "-03:30".
            const std::int64_t minutes = std::abs(offset) / (60 * TimeSpan::ticks_per_second);
            text += (offset < 0 ? "-" : "+") + Padded(minutes / 60, std::min<std::size_t>(width, 2));
            if (count > 2) text += ":" + Padded(minutes % 60, 2);
        }
        return true;
    };
    WalkPattern(pattern, letters, [&](char c) { return text += c, true; });
    return text;
}

std::string Format(TimeSpan span, std::string_view pattern) {
    std::string text;
    // No sign is written for a negative span; the caller has to add it. The letters y, M and z
    // print nothing here.
    const auto letters = [&](char letter, int count) {
        const std::size_t width = std::size_t(count);
        if (letter == 'd') text += Padded(span.DaysPart(), width);
        if (letter == 'h' || letter == 'H') text += Padded(span.HoursPart(), width);
        if (letter == 'm') text += Padded(span.MinutesPart(), width);
        if (letter == 's') text += Padded(span.SecondsPart(), width);
        if (letter == 'f') text += Padded(span.Ticks() % TimeSpan::ticks_per_second, 7).substr(0, width);
        return true;
    };
    WalkPattern(pattern, letters, [&](char c) { return text += c, true; });
    return text;
}

std::optional<DateTime> ParseDateTime(std::string_view text, std::string_view pattern) {
    // Parts that the pattern does not name keep these values, so a pattern with a time alone
    // yields a time on the first day of year 1.
    int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0, millisecond = 0;
    const auto letters = [&](char letter, int count) {
        int* const part = letter == 'y'                 ? &year
                          : letter == 'M'               ? &month
                          : letter == 'd'               ? &day
                          : letter == 'H'               ? &hour
                          : letter == 'm'               ? &minute
                          : letter == 's'               ? &second
                          : letter == 'f' && count == 3 ? &millisecond
                                                        : nullptr;
        // Letters that can be printed but not read, such as h and z, or a run of f other than
        // three, make the whole reading fail.
        if (!part) return false;
        std::size_t length = 0;
        // A single letter takes one or two digits, a longer run exactly its own number: "d.M.yyyy"
        // reads both "7.1.2024" and "17.12.2024".
        const std::size_t most = count == 1 ? 2 : std::size_t(count);
        while (length < most && length < text.size() && text[length] >= '0' && text[length] <= '9') ++length;
        if (length < std::size_t(count)) return false;
        *part = *ParseNumber<int>(text.substr(0, length));
        text.remove_prefix(length);
        return true;
    };
    const auto other = [&](char c) {
        if (text.empty() || text[0] != c) return false;
        text.remove_prefix(1);
        return true;
    };
    // Each callback takes what it has read off the front of the text, so anything left over means
    // that the text was longer than the pattern.
    if (!WalkPattern(pattern, letters, other) || !text.empty()) return std::nullopt;
    const auto time = DateTime::From(year, month, day, hour, minute, second);
    // From knows no fractions, so the milliseconds are added afterwards.
    return time ? std::optional(*time + TimeSpan(millisecond * (TimeSpan::ticks_per_second / 1000))) : std::nullopt;
}

DateTime Clock::UtcNow() {
    // A clock that was set is trusted to return UTC; its answer is passed on unchanged.
    if (ClockInPlace()) return ClockInPlace()();
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return DateTime(unix_start + std::chrono::duration_cast<std::chrono::nanoseconds>(now).count() / 100,
                    TimeZone::Utc);
}
// Setting an empty function brings the system's clock back.
void Clock::Set(std::function<DateTime()> utc_now) { ClockInPlace() = std::move(utc_now); }
TimeSpan Clock::SinceStart() {
    // Fixed at the first call, which therefore returns about zero. The steady clock does not jump
    // when the system's time is changed, and Set has no effect on it.
    static const auto start = std::chrono::steady_clock::now();
    const auto passed = std::chrono::steady_clock::now() - start;
    return TimeSpan(std::chrono::duration_cast<std::chrono::nanoseconds>(passed).count() / 100);
}

} // namespace engine
