// How log lines show values of any type.
#pragma once

#include <ranges>

#include "engine/base/enumeration.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/data/type.h"
#include "library/core/runtime/texts.h"

namespace core::logging {

// The type's name without its namespaces; with them when the name has fewer than seven letters and would say too
// little.
std::string ShortNameOf(const std::type_info& type);
// Nothing for an empty text, and no brackets twice: "a", "[a" and "[a]" all become "[a]".
void AppendWithBrackets(std::string& line, std::string_view text);
// "{0}", "{1}" ... stand for the texts. What is wrong with the format is said in the line.
void SafeAppendFormat(std::string& line, std::string_view format, const std::vector<std::string>& texts);
// Appends the exception that is being handled, so it is called in a catch block only.
void AppendFailure(std::string& line, std::string_view operation);

namespace detail {

template <class T>
concept Text = std::is_convertible_v<const T&, std::string_view>;
template <class T>
concept Pointer = requires(const T& pointer) {
    bool(pointer);
    *pointer;
};
template <class T>
concept Function = requires(const T& function) { function.target_type(); };

std::string TextOfFields(const engine::Value& fields);

} // namespace detail

// Flags as "True" and "False", an enumeration's value by name, an object by its `ToString`, else by its type. None for
// null.
template <class T>
std::optional<std::string> PlainText(const T& object) {
    if constexpr (std::is_same_v<T, std::nullptr_t>) {
        return {};
    } else if constexpr (std::is_same_v<std::decay_t<T>, const char*>) {
        return object ? std::optional<std::string>(object) : std::nullopt;
    } else if constexpr (detail::Text<T>) {
        return std::string(std::string_view(object));
    } else if constexpr (std::is_same_v<T, std::exception_ptr>) {
        return engine::Describe(object);
    } else if constexpr (std::is_base_of_v<std::exception, T>) {
        return object.what();
    } else if constexpr (std::is_same_v<T, engine::Value>) {
        return object.IsNull() ? std::nullopt : std::optional(runtime::ToText(object));
    } else if constexpr (std::is_same_v<T, bool>) {
        return object ? "True" : "False";
    } else if constexpr (std::is_same_v<T, char>) {
        return std::string(1, object);
    } else if constexpr (requires { engine::ToText(object); }) {
        return engine::ToText(object);
    } else if constexpr (requires { object.ToString(); }) {
        return object.ToString();
    } else if constexpr (detail::Pointer<T>) {
        return object ? PlainText(*object) : std::nullopt;
    } else {
        return ShortNameOf(typeid(object));
    }
}

// The text of a value that is a whole message. It differs from `PlainText`: lists have no separators, records are JSON,
// and short texts of objects, which could be taken for something else, have a mark before them.
template <class T>
std::string LogText(const T& object) {
    if constexpr (detail::Text<T> || std::is_arithmetic_v<T> || std::is_same_v<T, std::nullptr_t>) {
        return PlainText(object).value_or("");
    } else if constexpr (std::is_same_v<T, std::type_info>) {
        return ShortNameOf(object);
    } else if constexpr (std::ranges::input_range<const T>) {
        std::string text;
        for (const auto& item : object) text += LogText(item);
        return text;
    } else if constexpr (std::is_enum_v<T> || requires { object.ToString(); }) {
        const std::string text = *PlainText(object);
        return text.size() > 9 ? text : "OVRD_STR:" + text;
    } else if constexpr (detail::Pointer<T> && !std::is_same_v<T, std::exception_ptr>) {
        return object ? LogText(*object) : "";
    } else if constexpr (detail::Function<T>) {
        return "Method:" + (object ? engine::NameOf(object.target_type()) : "");
    } else if constexpr (engine::Described<T> && !std::is_base_of_v<engine::Object, T>) {
        return detail::TextOfFields(engine::ToValue(object));
    } else {
        return PlainText(object).value_or("");
    }
}

} // namespace core::logging
