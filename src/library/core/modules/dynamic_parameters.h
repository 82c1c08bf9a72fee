// What library modules tell each other without knowing each other: values under keys, with news of every change. The
// registry owns one for all of them; `shared_keys.h` lists the keys.
#pragma once

#include <map>
#include <set>

#include "engine/base/enumeration.h"
#include "engine/base/event.h"
#include "engine/data/value.h"
#include "library/core/logging/logging.h"

namespace core::modules {

using engine::Value;

// A key together with the kind of its value: reads do not convert, so publishers and readers must use the same.
template <class T>
struct SharedKey {
    std::string_view name;
};

// A text, or the type under which a module is published.
class ParameterKey {
public:
    ParameterKey(std::string text) : text_(std::move(text)) {}
    ParameterKey(const char* text) : text_(text) {}
    ParameterKey(const std::type_info& type) : type_(&type) {}
    template <class T>
    ParameterKey(const SharedKey<T>& key) : text_(key.name) {}

    bool IsText() const { return !type_; }
    // The text, or the name of the type.
    std::string ToString() const;
    auto operator<=>(const ParameterKey&) const = default;

private:
    std::string text_;
    const std::type_info* type_ = nullptr;
};

NAMED_ENUM(TypeAction, std::int32_t, Add, Change, Remove)

namespace detail {
template <class T>
Value ToShared(T value);
// None when the value is of another type.
template <class T>
std::optional<T> FromShared(const Value& value);
} // namespace detail

class DynamicParametersObserver {
public:
    // Listeners hear of it even when the value stays the same. What they throw reaches the caller, after the change.
    template <class T>
    void SetParameter(const SharedKey<T>& key, std::type_identity_t<T> value) {
        SetParameter(ParameterKey(key), detail::ToShared<T>(std::move(value)));
    }
    // Setting null removes the parameter.
    void SetParameter(const ParameterKey& key, Value value);
    void RemoveParameter(const ParameterKey& key);

    template <class T>
    T GetParameter(const SharedKey<T>& key, std::type_identity_t<T> missing = {}) const {
        return detail::FromShared<T>(GetParameterObject(key)).value_or(std::move(missing));
    }
    // The module of this type. Null until it is initialised.
    template <class T>
    std::shared_ptr<T> GetParameter() const {
        return GetParameterObject(typeid(T)).template Object<T>();
    }
    // Null when there is no such parameter.
    Value GetParameterObject(const ParameterKey& key) const;
    bool IsExistParameter(const ParameterKey& key) const { return parameters_.contains(key); }

    std::set<ParameterKey> GetKeys() const;
    // Those whose key holds the text, in any letter case. An empty text finds the entry under it or else everything.
    engine::Dictionary GetParametersByFullOrPartKey(std::string_view text) const;
    // The log filter of one module, else the one for all.
    std::optional<logging::FilterState> GetLoggerFilterState(const std::string& module_id) const;

    using Listener =
        std::function<void(TypeAction action, const ParameterKey& key, const Value& old_value, const Value& new_value)>;
    [[nodiscard]] engine::Subscription AddListener(Listener listener) {
        return changed_.Subscribe(std::move(listener));
    }
    // Hears of keys that are texts. The value is the new one, null after a removal.
    using TextKeyListener = std::function<void(TypeAction action, const std::string& key, const Value& value)>;
    [[nodiscard]] engine::Subscription AddListener(TextKeyListener listener);

private:
    std::map<ParameterKey, Value> parameters_;
    engine::Event<TypeAction, const ParameterKey&, const Value&, const Value&> changed_;
};

namespace detail {

template <class T>
concept Shared = requires { typename T::element_type; };

// Numbers, texts, lists and shared objects as themselves; enumerations as numbers; all else as a shared object.
template <class T>
Value ToShared(T value) {
    if constexpr (std::is_enum_v<T>)
        return std::int32_t(value);
    else if constexpr (std::is_constructible_v<Value, T>)
        return value;
    else
        return std::make_shared<T>(std::move(value));
}

template <class T>
std::optional<T> FromShared(const Value& value) {
    if constexpr (std::is_same_v<T, Value>) {
        return value.IsNull() ? std::optional<Value>() : value;
    } else if constexpr (std::is_enum_v<T>) {
        const auto* number = value.If<std::int32_t>();
        return number ? std::optional(T(*number)) : std::nullopt;
    } else if constexpr (Shared<T>) {
        auto object = value.Object<typename T::element_type>();
        return object ? std::optional(std::move(object)) : std::nullopt;
    } else if constexpr (std::is_constructible_v<Value, T>) {
        const T* held = value.If<T>();
        return held ? std::optional(*held) : std::nullopt;
    } else {
        const auto object = value.Object<T>();
        return object ? std::optional(*object) : std::nullopt;
    }
}

} // namespace detail

} // namespace core::modules
