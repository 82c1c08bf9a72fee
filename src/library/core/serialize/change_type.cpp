/*
 * Converts a value by what it holds: texts are parsed, flags and numbers are cast with a check of
 * the range. `ChangeType` picks the path, and `ChangeNumber`, `Parse` and `TextOf` do the work for
 * one kind of source or target. A value that does not fit gives none and is never clipped.
 */
#include "library/core/serialize/change_type.h"

#include <charconv>

#include "engine/base/numbers.h"
#include "engine/base/text.h"

namespace core::serialize {

template <class Real>
static void Append(std::string& text, Real number, int digits) {
    // The longest text with 15 digits has 22 characters, such as "-1.23456789012345E+308". Far
    // more digits would not fit.
    char buffer[32];
    number += 0; // a negative zero becomes a plain one
    // The general form drops trailing zeros and turns to an exponent when the number has more
    // whole digits than `digits`: with 15, 1E+14 is written out as "100000000000000", and the next
    // power of ten reads "1E+15".
    char* const end = std::to_chars(buffer, std::end(buffer), number, std::chars_format::general, digits).ptr;
    std::replace(buffer, end, 'e', 'E');
    text.append(buffer, end);
}
void AppendReal(std::string& text, float number, int digits) { Append(text, number, digits); }
void AppendReal(std::string& text, double number, int digits) { Append(text, number, digits); }

namespace {

template <class T, class Number>
std::optional<T> ChangeNumber(Number number) {
    if constexpr (std::is_same_v<T, bool>) {
        return number != 0;
    } else if constexpr (std::is_floating_point_v<T>) {
        const T changed = T(number);
        // A double beyond the range of float, such as 1E+300, becomes infinite here and gives
        // none. An infinite source gives none too, but NaN passes.
        return std::isinf(changed) ? std::nullopt : std::optional(changed);
    } else if constexpr (std::is_floating_point_v<Number>) {
        const Number whole = std::nearbyint(number);
        // One past the largest value, as a power of two, is exact in floating point, while the
        // largest 64-bit value itself would be rounded up. For `std::int8_t` it is 128: 127.4
        // becomes 127 and fits, 127.5 becomes 128 and does not. NaN fails both comparisons.
        const Number end = std::ldexp(Number(1), std::numeric_limits<T>::digits);
        const bool fits = whole >= (std::is_signed_v<T> ? -end : 0) && whole < end;
        return fits ? std::optional(T(whole)) : std::nullopt;
    } else {
        return std::in_range<T>(number) ? std::optional(T(number)) : std::nullopt;
    }
}

std::optional<std::string> TextOf(const Value& value) {
    if (const std::string* text = value.If<std::string>()) return *text;
    if (const bool* flag = value.If<bool>()) return *flag ? "True" : "False";
    // Asked before the other integers, because the upper half of this range has no place in the
    // signed 64 bits used below.
    if (const std::uint64_t* number = value.If<std::uint64_t>()) return engine::ToText(*number);
    if (value.IsInteger()) return engine::ToText(value.ToInt64());
    if (!value.IsNumber()) return std::nullopt;
    std::string text;
    // A float is written with its own 7 digits. Widened to double, 0.1 would read
    // "0.100000001490116".
    if (const float* number = value.If<float>())
        AppendReal(text, *number);
    else
        AppendReal(text, value.ToDouble());
    return text;
}

template <class T>
std::optional<T> Parse(std::string_view text) {
    if constexpr (std::is_same_v<T, bool>) {
        const bool is_true = engine::EqualIgnoringCase(engine::Trimmed(text), "true");
        return is_true || engine::EqualIgnoringCase(engine::Trimmed(text), "false") ? std::optional(is_true)
                                                                                    : std::nullopt;
    } else {
        return engine::ParseNumber<T>(text);
    }
}

} // namespace

template <class T>
std::optional<T> ChangeType(const Value& value) {
    if constexpr (std::is_same_v<T, std::string>) {
        return TextOf(value);
    } else {
        if (const std::string* text = value.If<std::string>()) return Parse<T>(*text);
        if (const bool* flag = value.If<bool>()) return T(*flag);
        if (const std::uint64_t* number = value.If<std::uint64_t>()) return ChangeNumber<T>(*number);
        if (value.IsInteger()) return ChangeNumber<T>(value.ToInt64());
        if (value.IsNumber()) return ChangeNumber<T>(value.ToDouble());
        return std::nullopt;
    }
}
// The template's body is known only in this file, so a target type without a line here fails to
// link.
template std::optional<bool> ChangeType(const Value&);
template std::optional<std::int8_t> ChangeType(const Value&);
template std::optional<std::int16_t> ChangeType(const Value&);
template std::optional<std::int32_t> ChangeType(const Value&);
template std::optional<std::int64_t> ChangeType(const Value&);
template std::optional<std::uint8_t> ChangeType(const Value&);
template std::optional<std::uint16_t> ChangeType(const Value&);
template std::optional<std::uint32_t> ChangeType(const Value&);
template std::optional<std::uint64_t> ChangeType(const Value&);
template std::optional<float> ChangeType(const Value&);
template std::optional<double> ChangeType(const Value&);
template std::optional<std::string> ChangeType(const Value&);

} // namespace core::serialize
