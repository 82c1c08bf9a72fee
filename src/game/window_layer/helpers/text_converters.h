// Numbers as a view may want to show them.
#pragma once

#include "engine/base/enumeration.h"
#include "engine/data/value.h"

namespace window_layer::helpers {

NAMED_ENUM(StrConverterType, std::int32_t, None, SecToMin, SecToHour, PercentageAsMultiplier)

struct StrConverterController {
    // Not cut to whole units: 90 seconds are "1.5" minutes, and 25 percent are "1.25". A `LargeNumber` will do, too;
    // what is no number is said as it is. Throws `KeyError` for an unknown kind.
    static std::string Convert(StrConverterType kind, const engine::Value& value);
};

} // namespace window_layer::helpers
