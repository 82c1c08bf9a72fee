// Converts numbers to the texts that views show.
#pragma once

#include "engine/base/enumeration.h"
#include "engine/data/value.h"

namespace window_layer::labels {

NAMED_ENUM(StrConverterType, std::int32_t, None, SecToMin, SecToHour, PercentageAsMultiplier)

struct StrConverterController {
    // 90 seconds become "1.5" minutes, and 25 percent the multiplier "1.25". Takes any number, also a `LargeNumber`;
    // any other value becomes its own text. Throws `KeyError` for an unknown kind.
    static std::string Convert(StrConverterType kind, const engine::Value& value);
};

} // namespace window_layer::labels
