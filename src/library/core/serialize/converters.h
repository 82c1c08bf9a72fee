// Conversions between loosely typed values, JSON text and typed records, chosen by the two types. None throws: a
// failure goes to the caller's logger and gives a default.
#pragma once

#include <span>

#include "library/core/logging/logging.h"
#include "library/core/serialize/json.h"
#include "library/core/tasks/invoke_safe.h"

namespace core::serialize {

// Converts between flags, numbers and texts.
class PrimitiveConvertControl {
public:
    // None, and why in `error`, when it can't be done; null stays null. A text is true only as the four letters "true"
    // in any case, and else false; a flag reads "true" or "false".
    static std::optional<Value> TryConvert(const Value& source, engine::ValueKind kind, std::string* error = nullptr);
    template <class T>
    static std::optional<T> TryConvert(const Value& source, std::string* error = nullptr) {
        if constexpr (std::is_same_v<T, Value>) {
            return source;
        } else if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool> && sizeof(T) < 4) {
            // A `Value` has no kind for such narrow numbers, so they are converted by way of 32 bits.
            if constexpr (std::is_same_v<T, char>)
                if (const auto* text = source.If<std::string>(); text && text->size() == 1) return text->front();
            const auto wide = TryConvert<std::int32_t>(source, error);
            if (wide && T(*wide) == *wide) return T(*wide);
            if (wide && error) *error = "the number does not fit";
            return std::nullopt;
        } else {
            const auto converted = TryConvert(source, Value(T()).Kind(), error);
            if (!converted) return std::nullopt;
            return converted->IsNull() ? T() : converted->As<T>();
        }
    }
    template <class T>
    static T Convert(const Value& source) {
        return TryConvert<T>(source).value_or(T());
    }
};

template <class In, class Out>
class ConverterTo {
public:
    explicit ConverterTo(std::function<Out(const In&)> convert) : convert_(std::move(convert)) {}

    // A default when the function throws.
    Out Convert(const In& input) const { return tasks::InvokeSafe("FuncConverter", convert_, input); }
    // For callers that take the answer by callback. Without one nothing is converted.
    void ConvertAsync(const In& input, const std::function<void(Out)>& callback) const {
        if (callback) callback(Convert(input));
    }

private:
    std::function<Out(const In&)> convert_;
};

// Texts are JSON wherever the other side is a record, a list or a map; `Value` stands for whatever it holds.
class ConverterProvider {
public:
    // The converter that all callers share for a pair of types. It does not log its failures.
    template <class In, class Out>
    static const ConverterTo<In, Out>& Create() {
        static const ConverterTo<In, Out> converter = Create<In, Out>(Out(), {});
        return converter;
    }
    template <class In, class Out>
    static ConverterTo<In, Out> Create(Out missing, ConvertLogger logger);
    // Converts every value to the given kind first.
    template <class Out>
    static ConverterTo<Value, Out> CreateTo(engine::ValueKind kind, Out missing = {}, ConvertLogger logger = {});
};

// Reads a dictionary from JSON text and converts what it has under the key, as text.
template <class T>
ConverterTo<std::string, T> FromDictKeyConverter(ConverterTo<Value, std::string> value_to_text,
                                                 ConverterTo<std::string, T> converter,
                                                 ConverterTo<std::string, Dictionary> text_to_dictionary,
                                                 std::string key);

// Writes and reads JSON for one user. Failures are logged with the user's name, on the console if there is no logger.
class CommonSerializer {
public:
    CommonSerializer(std::shared_ptr<logging::ILogging> logger, logging::LogName sender, logging::LogName tag);

    template <class T>
    std::string Serialize(const T& data) const {
        return ConverterProvider::Create<T, std::string>({}, logger_).Convert(data);
    }
    template <class T>
    ConverterTo<std::string, T> GetDeserialize(T missing = {}) const {
        return ConverterProvider::Create<std::string, T>(std::move(missing), logger_);
    }

    template <class T>
    static std::string SerializeByType(const T& data) {
        return ConverterProvider::Create<T, std::string>().Convert(data);
    }
    template <class T>
    static T DeserializeByType(const std::string& data) {
        return ConverterProvider::Create<std::string, T>().Convert(data);
    }

private:
    ConvertLogger logger_;
};

class ConvertUtils {
public:
    // What stands under the keys, each of them one level deeper than the one before. A default when there is nothing.
    template <class T>
    static T ModelFromDictionary(const Value& data, std::span<const std::string> nested_keys = {}) {
        return ConverterProvider::Create<Value, T>().Convert(Nested(data, nested_keys));
    }
    // The same from JSON text.
    template <class T>
    static T ModelFromDictionary(const std::string& data, std::span<const std::string> nested_keys = {}) {
        if (nested_keys.empty()) return ConverterProvider::Create<std::string, T>().Convert(data);
        return ModelFromDictionary<T>(JsonConverter::FromJson(data), nested_keys);
    }

private:
    static Value Nested(Value data, std::span<const std::string> keys);
};

namespace detail {

template <class T>
constexpr bool is_primitive = std::is_arithmetic_v<T> || std::is_same_v<T, std::string>;
// Lists, maps and trees of values: everything that is neither primitive nor a record.
template <class T>
constexpr bool is_collection = std::is_same_v<T, Value> || (std::ranges::range<T> && !is_primitive<T>);

template <class Out>
std::optional<Out> ConvertValue(const Value& value) {
    if constexpr (std::is_same_v<Out, std::string>)
        if (value.IsList() || value.IsDictionary()) return engine::WriteJson(value, general_codec);
    if constexpr (std::is_same_v<Out, Value>) {
        return value;
    } else if (value.IsNull()) {
        return std::nullopt;
    } else if constexpr (is_primitive<Out>) {
        std::string error;
        if (const auto converted = PrimitiveConvertControl::TryConvert<Out>(value, &error)) return converted;
        throw engine::CastError(error);
    } else if (const std::string* json = value.If<std::string>()) {
        if (json->empty()) return std::nullopt;
        const Value tree = engine::ReadJson(*json, is_collection<Out> ? general_codec : engine::JsonRules());
        if (tree.IsNull()) return std::nullopt;
        return engine::FromValue<Out>(tree);
    } else {
        return engine::FromValue<Out>(value);
    }
}

// None for null and for an empty text; throws when it can't be done.
template <class In, class Out>
std::optional<Out> Convert(const In& input) {
    if constexpr (std::is_same_v<In, Out>)
        return input;
    else if constexpr (std::is_same_v<Out, std::string> && !is_collection<In> && !is_primitive<In>)
        return engine::WriteJson(engine::ToValue(input));
    else
        return ConvertValue<Out>(engine::ToValue(input));
}

} // namespace detail

template <class In, class Out>
ConverterTo<In, Out> ConverterProvider::Create(Out missing, ConvertLogger logger) {
    return ConverterTo<In, Out>([missing = std::move(missing), logger = std::move(logger)](const In& input) {
        try {
            return detail::Convert<In, Out>(input).value_or(missing);
        } catch (const std::exception&) {
            constexpr bool is_plain =
                detail::is_primitive<Out> && (detail::is_primitive<In> || std::is_same_v<In, Value>);
            const std::string_view tag = is_plain                    ? "DefaultConverter"
                                         : detail::is_primitive<Out> ? "ToJson"
                                                                     : "FromJson";
            detail::TellLogger(logger, tag, typeid(In), typeid(Out), engine::ToValue(input));
            return missing;
        }
    });
}

template <class Out>
ConverterTo<Value, Out> ConverterProvider::CreateTo(engine::ValueKind kind, Out missing, ConvertLogger logger) {
    const auto converter = Create<Value, Out>(std::move(missing), std::move(logger));
    return ConverterTo<Value, Out>([=](const Value& input) {
        return converter.Convert(PrimitiveConvertControl::TryConvert(input, kind).value_or(Value()));
    });
}

template <class T>
ConverterTo<std::string, T> FromDictKeyConverter(ConverterTo<Value, std::string> value_to_text,
                                                 ConverterTo<std::string, T> converter,
                                                 ConverterTo<std::string, Dictionary> text_to_dictionary,
                                                 std::string key) {
    return ConverterTo<std::string, T>([=](const std::string& json) {
        const Dictionary dictionary = text_to_dictionary.Convert(json);
        const Value* value = dictionary.Find(key);
        return converter.Convert(value_to_text.Convert(value ? *value : Value()));
    });
}

} // namespace core::serialize
