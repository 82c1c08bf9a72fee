/*
 * Turns a value into text, on request converted to another unit first. One table describes the
 * conversions, and both large and ordinary numbers follow it.
 */
#include "game/window_layer/labels/text_converters.h"

#include "engine/base/numbers.h"
#include "game/game_foundation/formatting/large_number.h"
#include "library/core/runtime/texts.h"

namespace window_layer::labels {

using game_foundation::formatting::LargeNumber;

namespace {

// The sum is added first, then each divisor is applied in turn. PercentageAsMultiplier makes (50 +
// 100) / 100 = 1.5 of 50, and SecToHour makes 7200 / 60 / 60 = 2 of 7200.
struct Conversion {
    double added = 0;
    std::vector<double> divisors;
};

// The reference stays valid because the table is static.
const Conversion& ConversionOf(StrConverterType kind) {
    static const std::map<StrConverterType, Conversion> all{{StrConverterType::None, {}},
                                                            {StrConverterType::SecToMin, {0, {60}}},
                                                            {StrConverterType::SecToHour, {0, {60, 60}}},
                                                            {StrConverterType::PercentageAsMultiplier, {100, {100}}}};
    const auto found = all.find(kind);
    if (found == all.end()) throw engine::KeyError("there is no converter " + engine::ToText(kind));
    return found->second;
}

} // namespace

std::string StrConverterController::Convert(StrConverterType kind, const engine::Value& value) {
    // Looked up before the value is examined, so an unknown kind throws even for a value that is
    // not a number.
    const Conversion& conversion = ConversionOf(kind);
    if (const auto large = value.Object<LargeNumber>()) {
        LargeNumber number = *large + LargeNumber::Of(conversion.added);
        for (const double divisor : conversion.divisors) number = number * LargeNumber::Of(1 / divisor);
        return ToStringLongUI(number);
    }
    // Text and other values that are not numbers pass through unconverted, whatever the kind.
    if (kind == StrConverterType::None || !value.IsNumber()) return core::runtime::ToText(value);
    double number = value.ToDouble() + conversion.added;
    for (const double divisor : conversion.divisors) number /= divisor;
    return engine::ToText(number);
}

} // namespace window_layer::labels
