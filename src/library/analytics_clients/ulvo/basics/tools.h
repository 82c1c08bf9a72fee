// Times as the collector counts them: since the beginning of 1970, in UTC.
#pragma once

#include "engine/base/time.h"

namespace ulvo {

struct UMDTools {
    // The time span since 1970. The time zone of `time` is ignored.
    static engine::TimeSpan FromUnixEra(engine::DateTime time);
    static engine::TimeSpan NowFromUnixEra() { return FromUnixEra(engine::Clock::UtcNow()); }
    static std::int64_t TicksFromUnixEra() { return NowFromUnixEra().Ticks(); }

    // Rounded to the nearest number, halves to the even one. Values out of range saturate.
    static std::uint32_t SecondsFromUnixEra(engine::DateTime time = engine::Clock::UtcNow());
    static std::string SecondsFromUnixEraString() { return std::to_string(SecondsFromUnixEra()); }
    static std::uint64_t MillisecondsFromUnixEra();

    // Two upper-case hexadecimal digits per byte.
    static std::string HashToString(std::string_view bytes);
};

} // namespace ulvo
