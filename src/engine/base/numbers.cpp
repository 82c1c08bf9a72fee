/*
 * Turns numbers into text and back with the charconv functions, which ignore the locale. Output
 * goes through Written, while RealText and ToFixedText pick the form or rework the digits.
 * ToFixedText also uses ParseNumber, to read the exponent that Written has just produced. Nothing
 * is kept between calls, and a failed reading is an empty optional.
 */
#include "engine/base/numbers.h"

#include <charconv>

#include "engine/base/text.h"

namespace engine {

template <class T, class... Options>
static std::string Written(T value, Options... options) {
    // Fixed form is asked for only between 1e-5 and 1e15, which keeps the text far below this
    // size; a new caller has to stay within it too.
    char buffer[400];
    const auto end = std::to_chars(buffer, buffer + sizeof buffer, value, options...).ptr;
    return {buffer, end};
}

std::string IntegerText(std::int64_t value) { return Written(value); }
std::string IntegerText(std::uint64_t value) { return Written(value); }
// Plain digits for what people would write so: 100000, not 1e+05.
template <class T>
static std::string RealText(T value) {
    const T size = std::abs(value);
    // Zero, infinity and NaN fail the range test and get the general form.
    return size >= T(1e-5) && size < T(1e15) ? Written(value, std::chars_format::fixed) : Written(value);
}
std::string ToText(float value) { return RealText(value); }
std::string ToText(double value) { return RealText(value); }

std::string ToFixedText(double value, int digits) {
    if (!std::isfinite(value)) return Written(value);
    // Fifteen digits count: what lies behind them is how the number is stored, not what it is.
    std::string text = Written(std::abs(value), std::chars_format::scientific, 14);
    const int exponent = *ParseNumber<int>(std::string_view(text).substr(text.find('e') + 1));
    // 2.675 with two digits gives "0267500000000000" and a count of 4. The 5 at index 4 rounds
    // "0267" up to "0268", which ends as "2.68".
    std::string kept = "0" + text.substr(0, 1) + text.substr(2, 14);
    const int count = exponent + 2 + digits; // with the leading zero, which takes a carry
    // The first digit lies too far back to round anything up: 0.004 with one digit has exponent -3
    // and count 0.
    if (count < 1) return ToFixedText(0, digits);
    const bool up = count < int(kept.size()) && kept[std::size_t(count)] >= '5';
    kept.resize(std::size_t(count), '0');
    for (std::size_t i = kept.size(); up && i-- > 0;) {
        if (kept[i] != '9') {
            ++kept[i];
            break;
        }
        kept[i] = '0';
    }
    // 0.06 with one digit has been rounded to "1" here and needs a zero in front to become "0.1".
    if (int(kept.size()) <= digits) kept.insert(0, std::size_t(digits + 1) - kept.size(), '0');
    if (digits > 0) kept.insert(kept.size() - std::size_t(digits), ".");
    kept.erase(0, std::min(kept.find_first_not_of('0'), kept.size() - 1));
    if (kept[0] == '.') kept.insert(0, "0");
    // -0.001 with two digits is "0.00", without a minus.
    const bool is_zero = kept.find_first_not_of("0.") == std::string::npos;
    return value < 0 && !is_zero ? "-" + kept : kept;
}

template <class T>
std::optional<T> ParseNumber(std::string_view text) {
    text = Trimmed(text);
    // from_chars refuses a plus, so it is dropped here; "+-5" keeps its plus and fails.
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (text.empty() || error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}
// The template's body is in this file, so a type missing from this list compiles elsewhere but
// does not link.
template std::optional<std::int8_t> ParseNumber(std::string_view);
template std::optional<std::int16_t> ParseNumber(std::string_view);
template std::optional<std::int32_t> ParseNumber(std::string_view);
template std::optional<std::int64_t> ParseNumber(std::string_view);
template std::optional<std::uint8_t> ParseNumber(std::string_view);
template std::optional<std::uint16_t> ParseNumber(std::string_view);
template std::optional<std::uint32_t> ParseNumber(std::string_view);
template std::optional<std::uint64_t> ParseNumber(std::string_view);
template std::optional<float> ParseNumber(std::string_view);
template std::optional<double> ParseNumber(std::string_view);

// An empty text, a sign or a "0x" gives none, as does a value above 32 bits.
std::optional<std::uint32_t> ParseHexadecimal(std::string_view digits) {
    std::uint32_t value = 0;
    const char* const last = digits.data() + digits.size();
    const auto [end, error] = std::from_chars(digits.data(), last, value, 16);
    return error == std::errc() && end == last ? std::optional(value) : std::nullopt;
}

} // namespace engine
