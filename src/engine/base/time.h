// Dates and spans in ticks of 100 ns, from year 1 to 9999, and the one clock to ask.
#pragma once

#include <compare>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

class TimeSpan {
public:
    static constexpr std::int64_t ticks_per_second = 10'000'000;

    constexpr TimeSpan() = default;
    constexpr explicit TimeSpan(std::int64_t ticks) : ticks_(ticks) {}
    // These give the longest span that there is when the number is too large.
    static TimeSpan Seconds(double seconds);
    static TimeSpan Milliseconds(double milliseconds) { return Seconds(milliseconds / 1000); }
    static TimeSpan Minutes(double minutes) { return Seconds(minutes * 60); }
    static TimeSpan Hours(double hours) { return Seconds(hours * 3600); }
    static TimeSpan Days(double days) { return Seconds(days * 86400); }

    constexpr std::int64_t Ticks() const { return ticks_; }
    constexpr double TotalSeconds() const { return double(ticks_) / ticks_per_second; }
    constexpr double TotalMinutes() const { return TotalSeconds() / 60; }
    constexpr double TotalHours() const { return TotalSeconds() / 3600; }
    constexpr double TotalDays() const { return TotalSeconds() / 86400; }
    // The parts of "3 days 04:15:09". All of them are negative in a negative span.
    constexpr int DaysPart() const { return int(ticks_ / (86400 * ticks_per_second)); }
    constexpr int HoursPart() const { return int(ticks_ / (3600 * ticks_per_second) % 24); }
    constexpr int MinutesPart() const { return int(ticks_ / (60 * ticks_per_second) % 60); }
    constexpr int SecondsPart() const { return int(ticks_ / ticks_per_second % 60); }
    constexpr int MillisecondsPart() const { return int(ticks_ / 10'000 % 1000); }

    TimeSpan operator+(TimeSpan other) const;
    TimeSpan operator-(TimeSpan other) const;
    TimeSpan operator-() const { return TimeSpan() - *this; }
    constexpr auto operator<=>(const TimeSpan&) const = default;

private:
    std::int64_t ticks_ = 0;
};

enum class TimeZone { Unspecified, Utc, Local };

class DateTime {
public:
    // Midnight of the first day of year 1.
    constexpr DateTime() = default;
    constexpr explicit DateTime(std::int64_t ticks, TimeZone zone = TimeZone::Unspecified)
        : ticks_(ticks), zone_(zone) {}
    // None for a day or time that does not exist, such as 30 February.
    static std::optional<DateTime> From(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
                                        TimeZone zone = TimeZone::Unspecified);
    static DateTime FromUnixSeconds(double seconds);
    static constexpr DateTime Last() { return DateTime(3155378975999999999); }

    constexpr std::int64_t Ticks() const { return ticks_; }
    constexpr TimeZone Zone() const { return zone_; }
    double UnixSeconds() const;

    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const { return int(ticks_ / (3600 * TimeSpan::ticks_per_second) % 24); }
    int Minute() const { return int(ticks_ / (60 * TimeSpan::ticks_per_second) % 60); }
    int Second() const { return int(ticks_ / TimeSpan::ticks_per_second % 60); }
    int Millisecond() const { return int(ticks_ / 10'000 % 1000); }
    // 0 is Sunday.
    int DayOfWeek() const;
    int DayOfYear() const;
    DateTime Date() const;
    DateTime ToLocal() const;
    DateTime ToUtc() const;

    // The results stay within the years 1 to 9999.
    DateTime operator+(TimeSpan span) const;
    DateTime operator-(TimeSpan span) const { return *this + -span; }
    TimeSpan operator-(DateTime other) const { return TimeSpan(ticks_ - other.ticks_); }
    // Dates are compared by their ticks alone, whatever their zones.
    constexpr auto operator<=>(const DateTime& other) const { return ticks_ <=> other.ticks_; }
    constexpr bool operator==(const DateTime& other) const { return ticks_ == other.ticks_; }

private:
    std::int64_t ticks_ = 0;
    TimeZone zone_ = TimeZone::Unspecified;
};

// Pattern letters: dd MM yyyy HH mm ss fff, h H m s d without a leading zero, zzz for the offset and z for its whole
// hours; a backslash or single quotes keep what follows.
std::string Format(DateTime time, std::string_view pattern);
std::string Format(TimeSpan span, std::string_view pattern);
// None unless the text follows the pattern exactly.
std::optional<DateTime> ParseDateTime(std::string_view text, std::string_view pattern);

// What time it is. Tests put a clock of their own in place.
class Clock {
public:
    static DateTime UtcNow();
    static DateTime LocalNow() { return UtcNow().ToLocal(); }
    // An empty function brings the device's clock back.
    static void Set(std::function<DateTime()> utc_now);
    // The time since the program's start. It never goes back, and `Set` does not change it.
    static TimeSpan SinceStart();
};

} // namespace engine
