/*
 * Checks the conversions a label can apply to its value: seconds become minutes or hours, a
 * percentage becomes a multiplier, and text that is no number comes through unchanged.
 */
#include "game/window_layer/labels/text_converters.h"

#include <gtest/gtest.h>

#include "game/game_foundation/formatting/large_number.h"

namespace window_layer::labels {
namespace {

using engine::Value;

TEST(TextConverters, ShowTimesInLargerUnitsAndPercentagesAsMultipliers) {
    using enum StrConverterType;
    using game_foundation::formatting::LargeNumber;
    // 25 percent gives 1 + 25 / 100 = 1.25, and 90 seconds give 90 / 60 = 1.5 minutes, also from a
    // shared LargeNumber.
    const std::tuple<StrConverterType, Value, std::string> cases[]{
        {SecToMin, 90, "1.5"},
        {SecToHour, std::int64_t(5400), "1.5"},
        {PercentageAsMultiplier, 25.f, "1.25"},
        {SecToMin, std::make_shared<LargeNumber>(LargeNumber::Of(90)), "1.5"},
        {SecToMin, "soon", "soon"},
        {None, 90, "90"}};
    for (const auto& [kind, value, text] : cases) EXPECT_EQ(StrConverterController::Convert(kind, value), text);
    EXPECT_THROW(StrConverterController::Convert(StrConverterType(9), 1), engine::KeyError);
}

} // namespace
} // namespace window_layer::labels
