/*
 * Converts values to a wanted kind, reports failures to a logger and finds values in nested
 * dictionaries. `TryConvert` settles null and equal kinds itself and leaves the rest to `Changed`,
 * which picks a `ChangeType` by the kind but has its own rules for flags as text.
 */
#include "library/core/serialize/converters.h"

#include "engine/base/text.h"

namespace core::serialize {

template <class T>
static std::optional<Value> Changed(const Value& source) {
    const auto changed = ChangeType<T>(source);
    return changed ? std::optional<Value>(*changed) : std::nullopt;
}

static std::optional<Value> Changed(const Value& source, engine::ValueKind kind) {
    using enum engine::ValueKind;
    switch (kind) {
        case Flag:
            // Any other text is a plain false and no failure: "yes" gives false, where
            // `ChangeType` would give none. Spaces are not trimmed, so " true" is false as well.
            if (const std::string* text = source.If<std::string>()) return engine::EqualIgnoringCase(*text, "true");
            return Changed<bool>(source);
        case Int32:
            return Changed<std::int32_t>(source);
        case Int64:
            return Changed<std::int64_t>(source);
        case UInt32:
            return Changed<std::uint32_t>(source);
        case UInt64:
            return Changed<std::uint64_t>(source);
        case Float:
            return Changed<float>(source);
        case Double:
            return Changed<double>(source);
        case Text:
            if (const bool* flag = source.If<bool>()) return *flag ? "true" : "false";
            return Changed<std::string>(source);
        default:
            return std::nullopt;
    }
}

std::optional<Value> PrimitiveConvertControl::TryConvert(const Value& source, engine::ValueKind kind,
                                                         std::string* error) {
    // A list, a dictionary or an object can only pass here, when it has the wanted kind already;
    // `Changed` has no case for them.
    if (source.IsNull() || source.Kind() == kind) return source;
    auto changed = Changed(source, kind);
    // `error` is written only on failure, so a text from an earlier call survives a success.
    if (!changed && error)
        *error = kind == engine::ValueKind::Text ? "CanConvertTo_False"
                                                 : "a value of kind " + std::string(NameOf(source.Kind())) +
                                                       " can't be converted to " + std::string(NameOf(kind));
    return changed;
}

// The function copies all three arguments, so the logger lives as long as any copy of it.
CommonSerializer::CommonSerializer(std::shared_ptr<logging::ILogging> logger, logging::LogName sender,
                                   logging::LogName tag)
    : logger_([=](const ConvertException& failure) {
          const auto exception = std::make_exception_ptr(failure);
          if (logger)
              logging::IsException(logger.get(), sender, tag).Log(exception);
          else
              logging::StaticLogger::LogException(sender, tag, exception);
      }) {}

Value ConvertUtils::Nested(Value data, std::span<const std::string> keys) {
    for (const std::string& key : keys) {
        const Dictionary* dictionary = data.If<Dictionary>();
        const Value* next = dictionary ? dictionary->Find(key) : nullptr;
        // The copy is made before `data` is replaced, because `next` points into it. After a
        // missing key or a value that is no dictionary, `data` is null and stays so: keys "a", "b"
        // find 3 in {"a": {"b": 3}} and null in {"a": 5}.
        data = next ? Value(*next) : Value();
    }
    return data;
}

} // namespace core::serialize
