/*
 * Unwraps a dictionary of the form {"enabled": true, "value": 5} to its value, and answers with
 * none, not an exception, when the form or the switch does not fit.
 */
#include "library/core/serialize/nullable_serialize_any.h"

namespace core::serialize {

std::optional<Value> NullableSerializeAnyHelper::TryGetParameter(const Dictionary& optional,
                                                                 std::string_view key_for_log) {
    const Value* enabled = optional.Find("enabled");
    const Value* value = optional.Find("value");
    // The size check keeps ordinary dictionaries out: with a third key beside these two the result
    // is none, and nothing is logged.
    if (!enabled || !value || optional.size() != 2) return std::nullopt;
    const auto is_enabled = PrimitiveConvertControl::TryConvert<bool>(*enabled);
    if (!is_enabled && !key_for_log.empty())
        engine::LogError(
            "serialize.NullableSerializeAnyHelper",
            "For key(" + std::string(key_for_log) + ") 'enabled' flag is bad(" + runtime::ToText(*enabled) + ")");
    return is_enabled.value_or(false) && !value->IsNull() ? std::optional(*value) : std::nullopt;
}

} // namespace core::serialize
