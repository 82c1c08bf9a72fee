// Amounts of any size, and how players read them: 1.5a is one and a half thousand, 12b are twelve million.
#pragma once

#include <compare>
#include <functional>
#include <string>

namespace core::serialize {
class DataRepository;
}

namespace game_foundation::formatting {

// Worth `coefficient` * 1000^`magnitude`.
struct LargeNumber {
    double coefficient = 0;
    int magnitude = 0;

    static LargeNumber Of(double value);
    double ToDouble() const;

    friend LargeNumber operator+(LargeNumber a, LargeNumber b);
    friend LargeNumber operator*(LargeNumber a, LargeNumber b);
    LargeNumber operator-() const { return {-coefficient, magnitude}; }
    // Numbers are compared by what they are worth.
    friend std::partial_ordering operator<=>(LargeNumber a, LargeNumber b) { return (a + -b).coefficient <=> 0; }
    friend bool operator==(LargeNumber a, LargeNumber b) { return (a <=> b) == 0; }

    void Serialize(core::serialize::DataRepository& repository) const;
    // Throws `FormatError` for a text that is no number.
    bool DeSerialize(const core::serialize::DataRepository& repository);
};

// When both are worth the same, the result is the second.
inline LargeNumber Min(LargeNumber a, LargeNumber b) { return a < b ? a : b; }
inline LargeNumber Max(LargeNumber a, LargeNumber b) { return a > b ? a : b; }
// When `min` is above `max`, a value below `min` gives `min`.
inline LargeNumber Clamp(LargeNumber value, LargeNumber min, LargeNumber max) {
    return value < min ? min : value > max ? max : value;
}
// The sum of large numbers, or of those that the selector finds in each item.
template <class Selector = std::identity>
LargeNumber Sum(const auto& items, Selector selector = {}) {
    LargeNumber sum;
    for (const auto& item : items) sum = sum + std::invoke(selector, item);
    return sum;
}

// The number with at most some decimals, without decimals, and written in full.
std::string ToStringUI(LargeNumber value, int most_decimals = 2);
std::string ToStringShotUI(LargeNumber value);
std::string ToStringLongUI(LargeNumber value);
// The letters for a power of a thousand. They are counted like the columns of a spreadsheet: a ... z, aa ... az, ba ...
std::string GetAlphabeticMagnitudeName(int magnitude);

} // namespace game_foundation::formatting
