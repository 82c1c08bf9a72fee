/*
 * Calculates with amounts as a coefficient and a power of a thousand, and turns them into text.
 * Results of `Of`, `+` and `*` pass through `Normalised`, and comparisons rest on the sign of a
 * difference formed with `+`. The short texts first go through `ToCorrectMagnitude` and then
 * append the letters of the magnitude.
 */
#include "game/game_foundation/formatting/large_number.h"

#include "engine/base/numbers.h"
#include "library/core/serialize/data_repository.h"
#include "library/core/serialize/json.h"

namespace game_foundation::formatting {
namespace {

// Brings the coefficient between 1 and 1000 where that is possible; numbers below 1 have the magnitude 0.
LargeNumber Normalised(LargeNumber number) {
    auto& [coefficient, magnitude] = number;
    // Dividing infinity by 1000 changes nothing, so the loop below would count up to `INT_MAX`.
    if (coefficient == 0 || !std::isfinite(coefficient)) return {coefficient, 0};
    // A negative magnitude is folded into the coefficient: {5, -1} becomes {0.005, 0}.
    if (magnitude < 0) return Normalised({number.ToDouble(), 0});
    // 1500 becomes {1.5, 1}. The bound keeps the magnitude from overflowing.
    for (; std::abs(coefficient) >= 1000 && magnitude < INT_MAX; ++magnitude) coefficient /= 1000;
    for (; std::abs(coefficient) < 1 && magnitude > 0; --magnitude) coefficient *= 1000;
    return number;
}

LargeNumber ToCorrectMagnitude(LargeNumber value) {
    // A coefficient of exactly 1 steps down too: {1, 1} becomes {1000, 0}, so one thousand reads
    // 1000 and not 1a.
    if (value.magnitude <= 0 || value.coefficient > 1) return value;
    return {value.coefficient * 1000, value.magnitude - 1};
}

// The number with fifteen digits at most.
std::string GeneralText(double number) { return engine::WriteJson(number, core::serialize::general_codec); }

template <class T>
T ReadNumber(const core::serialize::DataRepository& repository, std::string_view key) {
    const std::string text = repository.Get(key, "0");
    const auto number = engine::ParseNumber<T>(text);
    if (!number) throw engine::FormatError(std::string(key) + ": \"" + text + "\" is no number");
    return *number;
}

} // namespace

LargeNumber LargeNumber::Of(double value) { return Normalised({value, 0}); }

double LargeNumber::ToDouble() const {
    // Zero is returned early because the power can be infinite, and zero times infinity is not a
    // number.
    return coefficient == 0 || magnitude == 0 ? coefficient : coefficient * std::pow(1000., magnitude);
}

LargeNumber operator+(LargeNumber a, LargeNumber b) {
    if (a.coefficient == 0) return Normalised(b);
    if (b.coefficient == 0) return Normalised(a);
    if (a.magnitude < b.magnitude) std::swap(a, b);
    // `a` has the larger magnitude here, so `b` is scaled down to it: {1, 2} + {500, 1} gives 1 +
    // 0.5, or {1.5, 2}. The difference is taken in double because it may not fit an int.
    a.coefficient += b.coefficient / std::pow(1000., double(a.magnitude) - b.magnitude);
    return Normalised(a);
}

LargeNumber operator*(LargeNumber a, LargeNumber b) {
    // {20, 1} * {100, 1} is {2000, 2} and is normalised to {2, 3}.
    return Normalised({a.coefficient * b.coefficient, engine::SaturatedSum(a.magnitude, b.magnitude)});
}

void LargeNumber::Serialize(core::serialize::DataRepository& repository) const {
    repository.Put("value_coefficient", GeneralText(coefficient));
    repository.Put("value_magnitude", engine::ToText(magnitude));
}

bool LargeNumber::DeSerialize(const core::serialize::DataRepository& repository) {
    coefficient = ReadNumber<double>(repository, "value_coefficient");
    magnitude = ReadNumber<int>(repository, "value_magnitude");
    return true;
}

std::string ToStringUI(LargeNumber value, int most_decimals) {
    const auto [coefficient, magnitude] = ToCorrectMagnitude(value);
    if (magnitude == 0) return ToStringShotUI(value);
    std::string text = engine::ToFixedText(coefficient, most_decimals);
    // 1.50 becomes 1.5, and 2.00 becomes "2." and loses its point below. Without decimals nothing
    // is trimmed, or 100 would turn into 1.
    if (most_decimals > 0) text.erase(text.find_last_not_of('0') + 1);
    if (text.ends_with('.')) text.pop_back();
    return text + GetAlphabeticMagnitudeName(magnitude);
}

std::string ToStringShotUI(LargeNumber value) {
    const auto [coefficient, magnitude] = ToCorrectMagnitude(value);
    const std::string text = engine::ToFixedText(coefficient, 2);
    // Cuts off the point and both decimals, so 1.99 reads 1.
    return text.substr(0, text.size() - 3) + GetAlphabeticMagnitudeName(magnitude);
}

std::string ToStringLongUI(LargeNumber value) { return GeneralText(value.ToDouble()); }

std::string GetAlphabeticMagnitudeName(int magnitude) {
    if (magnitude == INT_MAX) return "∞";
    if (magnitude == -INT_MAX) return "-∞";
    std::string name;
    // Taking one off before each division leaves no digit for zero: 26 gives z, and 27 gives a,
    // then a again, so aa. Magnitude 0 has no letters. The wider type holds the absolute value of
    // `INT_MIN`.
    for (std::int64_t left = std::abs(std::int64_t(magnitude)); left > 0; left = (left - 1) / 26)
        name.insert(name.begin(), char('a' + (left - 1) % 26));
    return magnitude < 0 ? name + "ᵗʰ" : name;
}

} // namespace game_foundation::formatting
