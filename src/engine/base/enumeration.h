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
    // The values of `Flags` can be combined in one number.
    enum class Kind { Values, Flags };
    // `values` is the text of the declaration, "First = 1, Second".
    Enumeration(std::string name, std::string_view values, Kind kind = Kind::Values);

    const std::string& Name() const { return name_; }
    const std::vector<std::pair<std::string, std::int64_t>>& Values() const { return values_; }

    // Empty for a number without a name.
    std::string_view NameOf(std::int64_t number) const;
    // The name of a value, "First, Second" for combined flags, or the digits of a number that has no name.
    std::string TextOf(std::int64_t number) const;
    // Reads what `TextOf` writes: a name, combined flags, or digits. None for any other text.
    enum class Letters { Exact, AnyCase };
    std::optional<std::int64_t> Parse(std::string_view text, Letters letters = Letters::Exact) const;

private:
    std::string name_;
    Kind kind_;
    std::vector<std::pair<std::string, std::int64_t>> values_;
};

template <class T>
concept NamedEnum = std::is_enum_v<T> && requires(T value) { EnumerationOf(value); };

template <NamedEnum T>
const Enumeration& EnumerationOf() {
    return EnumerationOf(T{});
}

template <NamedEnum T>
std::string ToText(T value) {
    return EnumerationOf<T>().TextOf(std::int64_t(value));
}
template <NamedEnum T>
std::optional<T> ParseEnum(std::string_view text, Enumeration::Letters letters = Enumeration::Letters::Exact) {
    const auto number = EnumerationOf<T>().Parse(text, letters);
    return number && std::in_range<std::underlying_type_t<T>>(*number) ? std::optional(T(*number)) : std::nullopt;
}

} // namespace engine

// Declares an enumeration together with its names:
//     NAMED_ENUM(BoosterType, std::int32_t, None, Hint, MagicLamp = 5)
#define NAMED_ENUM(Name, Underlying, ...) ENUM_WITH_NAMES(Name, Underlying, Values, __VA_ARGS__)
// Declares an enumeration of flags. Each value is a power of two, or a named combination of others.
#define NAMED_FLAGS(Name, Underlying, ...) ENUM_WITH_NAMES(Name, Underlying, Flags, __VA_ARGS__)

#define ENUM_WITH_NAMES(Name, Underlying, kind, ...)                                                            \
    enum class Name : Underlying { __VA_ARGS__ };                                                               \
    inline const ::engine::Enumeration& EnumerationOf(Name) {                                                   \
        static const ::engine::Enumeration enumeration(#Name, #__VA_ARGS__, ::engine::Enumeration::Kind::kind); \
        return enumeration;                                                                                     \
    }
