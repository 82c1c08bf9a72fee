// Numbers that never overflow by accident, and their one machine form as text.
#pragma once

#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

namespace engine {

// The value of type `To` that is nearest to `value`. Real numbers are rounded toward zero, and NaN becomes 0.
template <std::integral To, class From>
constexpr To Saturated(From value) {
    using Limits = std::numeric_limits<To>;
    if constexpr (std::is_floating_point_v<From>) {
        if (std::isnan(value)) return 0;
        // The upper limit itself may not exist as a real number: the next power of two does.
        const From top = std::ldexp(From(1), Limits::digits);
        if (value >= top) return Limits::max();
        if (value < From(Limits::min())) return Limits::min();
        return To(value);
    } else if constexpr (std::is_same_v<From, bool>) {
        return To(value);
    } else {
        if (std::cmp_greater(value, Limits::max())) return Limits::max();
        if (std::cmp_less(value, Limits::min())) return Limits::min();
        return To(value);
    }
}

template <std::integral T>
constexpr T SaturatedSum(T a, T b) {
    T sum;
    if (!__builtin_add_overflow(a, b, &sum)) return sum;
    return b < 0 ? std::numeric_limits<T>::min() : std::numeric_limits<T>::max();
}
template <std::integral T>
constexpr T SaturatedProduct(T a, T b) {
    T product;
    if (!__builtin_mul_overflow(a, b, &product)) return product;
    return (a < 0) != (b < 0) ? std::numeric_limits<T>::min() : std::numeric_limits<T>::max();
}

// Always with a point and without grouping, whatever the device's language. Reals in their shortest form that reads
// back as the same number.
std::string ToText(std::integral auto value);
std::string ToText(float value);
std::string ToText(double value);
// With so many digits after the point. Halves are rounded away from zero.
std::string ToFixedText(double value, int digits);

// The whole text must be the number; blanks around it are allowed. None when it is not one or does not fit.
template <class T>
std::optional<T> ParseNumber(std::string_view text);
// Up to eight hexadecimal digits and nothing else.
std::optional<std::uint32_t> ParseHexadecimal(std::string_view digits);

std::string IntegerText(std::int64_t value);
std::string IntegerText(std::uint64_t value);
std::string ToText(std::integral auto value) {
    if constexpr (std::is_signed_v<decltype(value)>)
        return IntegerText(std::int64_t(value));
    else
        return IntegerText(std::uint64_t(value));
}

} // namespace engine
