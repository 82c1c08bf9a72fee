// Times as the collector counts them: since the beginning of 1970, in UTC.
#pragma once

#include "engine/base/time.h"

namespace ulvo {

struct UMDTools {
    // Whatever zone the time says that it is in.
    static engine::TimeSpan FromUnixEra(engine::DateTime time);
    static engine::TimeSpan NowFromUnixEra() { return FromUnixEra(engine::Clock::UtcNow()); }
    static std::int64_t TicksFromUnixEra() { return NowFromUnixEra().Ticks(); }

    // Rounded to the nearest, a half to the even one. What does not fit saturates.
    static std::uint32_t SecondsFromUnixEra(engine::DateTime time = engine::Clock::UtcNow());
    static std::string SecondsFromUnixEraString() { return std::to_string(SecondsFromUnixEra()); }
    static std::uint64_t MillisecondsFromUnixEra();

    // Two upper-case digits a byte.
    static std::string HashToString(std::string_view bytes);
};

} // namespace ulvo
