/*
 * Converts times to whole seconds or milliseconds since 1970 by way of engine ticks, and bytes to
 * hexadecimal text.
 */
#include "library/analytics_clients/ulvo/basics/tools.h"

#include <fmt/format.h>

#include "engine/base/numbers.h"

namespace ulvo {

using engine::DateTime;
using engine::TimeSpan;

static std::int64_t Rounded(std::int64_t ticks, std::int64_t unit) {
    // With a unit of 10, 25 ticks give 2, because the half goes to the even number, while 35 give
    // 4 and 26 give 3.
    const std::int64_t whole = ticks / unit, rest = ticks % unit;
    return whole + (2 * rest > unit || (2 * rest == unit && whole % 2 != 0));
}

TimeSpan UMDTools::FromUnixEra(DateTime time) { return time - DateTime::FromUnixSeconds(0); }

std::uint32_t UMDTools::SecondsFromUnixEra(DateTime time) {
    return engine::Saturated<std::uint32_t>(Rounded(FromUnixEra(time).Ticks(), TimeSpan::ticks_per_second));
}

std::uint64_t UMDTools::MillisecondsFromUnixEra() {
    return engine::Saturated<std::uint64_t>(Rounded(TicksFromUnixEra(), TimeSpan::ticks_per_second / 1000));
}

std::string UMDTools::HashToString(std::string_view bytes) {
    std::string text;
    // The cast makes the byte a number from 0 to 255, so 0xE9 becomes "E9" even where `char` is
    // signed.
    for (const char byte : bytes) text += fmt::format("{:02X}", std::uint8_t(byte));
    return text;
}

} // namespace ulvo
