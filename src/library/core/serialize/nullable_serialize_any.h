// An optional value as configs write it: {"enabled": true, "value": 5}. A value that is switched off keeps its content.
#pragma once

#include "library/core/serialize/converters.h"

namespace core::serialize {

template <class T>
class NullableSerializeAny {
public:
    NullableSerializeAny() = default;
    NullableSerializeAny(T value) : enabled_(true), value_(std::move(value)) {}
    NullableSerializeAny(bool enabled, T value) : enabled_(enabled), value_(std::move(value)) {}

    bool HasValue() const { return enabled_; }
    // Throws `StateError` when it is switched off.
    const T& Value() const {
        if (!enabled_) throw engine::StateError("Serializable nullable object must have a value.");
        return value_;
    }
    // The value, whether it is switched on or not.
    operator const T&() const { return value_; }

    static void Describe(auto& type) {
        type.Field("enabled", &NullableSerializeAny::enabled_);
        type.Field("value", &NullableSerializeAny::value_);
    }

private:
    bool enabled_ = false;
    T value_{};
};

class NullableSerializeAnyHelper {
public:
    // The value of a dictionary that is such an optional, switched on and not null. An unreadable switch is logged
    // under `key_for_log`, unless that is empty.
    static std::optional<Value> TryGetParameter(const Dictionary& optional, std::string_view key_for_log = "");
    template <class T>
    static std::optional<T> TryGetParameter(const Dictionary& optional, std::string_view key_for_log = "") {
        const auto value = TryGetParameter(optional, key_for_log);
        return value ? PrimitiveConvertControl::TryConvert<T>(*value) : std::nullopt;
    }
};

} // namespace core::serialize
