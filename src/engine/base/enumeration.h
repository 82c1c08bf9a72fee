// Enumerations whose values are known by name: in data, in saved texts and as tokens.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

class Enumeration {
public:
    // `values` is the text of the declaration, "First = 1, Second".
    Enumeration(std::string name, std::string_view values);

    const std::string& Name() const { return name_; }
    const std::vector<std::pair<std::string, std::int64_t>>& Values() const { return values_; }

    // Empty for a number without a name.
    std::string_view NameOf(std::int64_t number) const;
    // A name, or the digits of any number.
    enum class Letters { Exact, AnyCase };
    std::optional<std::int64_t> Parse(std::string_view text, Letters letters = Letters::Exact) const;

private:
    std::string name_;
    std::vector<std::pair<std::string, std::int64_t>> values_;
};

template <class T>
concept NamedEnum = std::is_enum_v<T> && requires(T value) { EnumerationOf(value); };

template <NamedEnum T>
const Enumeration& EnumerationOf() {
    return EnumerationOf(T{});
}

// The value's name; its digits when it has none.
template <NamedEnum T>
std::string ToText(T value) {
    const std::string_view name = EnumerationOf<T>().NameOf(std::int64_t(value));
    return name.empty() ? std::to_string(std::int64_t(value)) : std::string(name);
}
template <NamedEnum T>
std::optional<T> ParseEnum(std::string_view text, Enumeration::Letters letters = Enumeration::Letters::Exact) {
    const auto number = EnumerationOf<T>().Parse(text, letters);
    return number ? std::optional(T(*number)) : std::nullopt;
}

} // namespace engine

// Declares an enumeration together with its names:
//     NAMED_ENUM(BoosterType, std::int32_t, None, Hint, MagicLamp = 5)
#define NAMED_ENUM(Name, Underlying, ...)                                    \
    enum class Name : Underlying { __VA_ARGS__ };                            \
    inline const ::engine::Enumeration& EnumerationOf(Name) {                \
        static const ::engine::Enumeration enumeration(#Name, #__VA_ARGS__); \
        return enumeration;                                                  \
    }
