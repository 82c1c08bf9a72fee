// The JSON text in which saves, configs and server bodies travel. The converters never throw for bad input: they give
// a default and tell the caller's logger.
#pragma once

#include <functional>

#include "engine/data/json.h"
#include "engine/data/type.h"
#include "library/core/serialize/change_type.h"

namespace core::serialize {

// Two codecs with one grammar, for `engine::ReadJson` and `engine::WriteJson`. Both read every whole number as 64 bits
// wide and take null for what is broken. That of configs and server bodies rounds its fractions; that of saved data
// keeps every digit.
extern const engine::JsonRules general_codec;
extern const engine::JsonRules repository_codec;

// A model that writes its own JSON text. It stands in a tree as `std::shared_ptr<IJsonModel>`.
class IJsonModel {
public:
    virtual ~IJsonModel() = default;
    virtual void ToString(std::string& json) const = 0;
};

// What a failed conversion tells its logger. The reason is nested in it.
class ConvertException : public engine::Error, public std::nested_exception {
public:
    // Of a value longer than `longest_value` only the first and last characters are shown.
    ConvertException(std::string_view tag, std::string_view source_type, std::string_view target_type,
                     std::string_view value, std::size_t longest_value = 1024);
};
using ConvertLogger = std::function<void(const ConvertException&)>;

// Trees of values, and lists and maps of them, through the general codec. Flags, numbers and texts must be stored as
// exactly the kind that is asked for.
class JsonConverter {
public:
    template <class T>
    static std::optional<T> TryFromJson(std::string_view json, const ConvertLogger& logger = {});
    template <class T = Value>
    static T FromJson(std::string_view json, T missing = {}, const ConvertLogger& logger = {}) {
        return TryFromJson<T>(json, logger).value_or(std::move(missing));
    }
    template <class T>
    static std::string ToJson(const T& tree, std::string missing = {}, const ConvertLogger& logger = {});
};

// Described records, by the names of their fields, as standard JSON.
class EngineJsonConverter {
public:
    template <class T>
    static std::optional<T> TryFromJson(std::string_view json, const ConvertLogger& logger = {});
    template <class T>
    static T FromJson(std::string_view json, T missing = {}, const ConvertLogger& logger = {}) {
        return TryFromJson<T>(json, logger).value_or(std::move(missing));
    }
    template <class T>
    static std::string ToJson(const T& record, std::string missing = {}, const ConvertLogger& logger = {});
    template <class T>
    static std::string ToPrettyJson(const T& record) {
        return engine::WriteJson(engine::ToValue(record), {.indent = 4});
    }
};

namespace detail {

// Tells the logger of the exception that is being handled, so it is called in a catch block only.
void TellLogger(const ConvertLogger& logger, std::string_view tag, const std::type_info& source,
                const std::type_info& target, const Value& value);

template <class T>
std::optional<T> ReadGuarded(std::string_view json, const ConvertLogger& logger, auto read) {
    if (json.empty()) return std::nullopt;
    try {
        return read(json);
    } catch (const std::exception&) {
        TellLogger(logger, "FromJson", typeid(std::string), typeid(T), json);
        return std::nullopt;
    }
}

template <class T>
std::string WriteGuarded(const T& object, std::string missing, const ConvertLogger& logger,
                         const engine::JsonRules& rules) {
    Value tree;
    try {
        tree = engine::ToValue(object);
        return tree.IsNull() ? missing : engine::WriteJson(tree, rules);
    } catch (const std::exception&) {
        TellLogger(logger, "ToJson", typeid(T), typeid(std::string), tree);
        return missing;
    }
}

} // namespace detail

template <class T>
std::optional<T> JsonConverter::TryFromJson(std::string_view json, const ConvertLogger& logger) {
    return detail::ReadGuarded<T>(json, logger, [](std::string_view text) -> std::optional<T> {
        const Value tree = engine::ReadJson(text, general_codec);
        if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, std::string>) return tree.As<T>();
        // Broken JSON reads as null, which must not be taken for an empty collection.
        if (tree.IsNull()) return std::nullopt;
        return engine::FromValue<T>(tree);
    });
}
template <class T>
std::string JsonConverter::ToJson(const T& tree, std::string missing, const ConvertLogger& logger) {
    // A text is taken for JSON already.
    if constexpr (std::is_convertible_v<T, std::string_view>)
        return std::string(tree);
    else
        return detail::WriteGuarded(tree, std::move(missing), logger, general_codec);
}

template <class T>
std::optional<T> EngineJsonConverter::TryFromJson(std::string_view json, const ConvertLogger& logger) {
    return detail::ReadGuarded<T>(json, logger,
                                  [](std::string_view text) { return engine::FromValue<T>(engine::ReadJson(text)); });
}
template <class T>
std::string EngineJsonConverter::ToJson(const T& record, std::string missing, const ConvertLogger& logger) {
    return detail::WriteGuarded(record, std::move(missing), logger, {});
}

} // namespace core::serialize
