// Values by name, as configs and requests have them.
#pragma once

#include "engine/waiting/task.h"
#include "library/core/serialize/converters.h"
#include "library/core/tasks/invoke_safe.h"

namespace core::modules {

using engine::Dictionary;
using engine::Value;

// Read as the kind that is wanted. What can't be converted is logged and counts as missing, and so does null.
class Parameters {
public:
    virtual ~Parameters() = default;

    bool Exists(std::string_view key) const { return Find(key); }
    // The value as it is stored, null when there is none.
    Value Get(std::string_view key) const {
        const Value* value = Find(key);
        return value ? *value : Value();
    }
    template <class T>
    std::optional<T> TryGet(std::string_view key) const;
    template <class T>
    T Get(std::string_view key, std::type_identity_t<T> missing = {}) const {
        return TryGet<T>(key).value_or(std::move(missing));
    }
    // From a list, or JSON text that holds one. None unless every item is a T already.
    template <class T>
    std::optional<std::vector<T>> GetAsList(std::string_view key) const;

protected:
    virtual const Value* Find(std::string_view key) const = 0;

private:
    static void LogFailure(std::string_view what, std::string_view key, const Value& value,
                           const std::type_info& wanted);
};

// A config from the server as modules show it to each other.
class IConfig {
public:
    virtual ~IConfig() = default;
    virtual std::string Name() const = 0;
    // Null until the config has been loaded.
    virtual std::shared_ptr<const Parameters> GetParameters() const = 0;
    virtual bool IsLoaded() const = 0;
    engine::Event<> ConfigLoaded;
};
class IConfigControl : public IConfig {
public:
    virtual engine::Task<> LoadTask() = 0;
};

// --- values that may change ---

// A value with a default, fixed or asked for at every read. A getter that throws is logged and gives the default.
template <class T>
class ParameterWrapper {
public:
    explicit ParameterWrapper(T missing = {}) : missing_(std::move(missing)) {}

    T Get() const {
        if (!getter_) return missing_;
        return tasks::InvokeTry(getter_, "ParameterWrapper<" + engine::NameOf(typeid(T)) + ">").value_or(missing_);
    }
    void Set(T value) {
        getter_ = [value = std::move(value)] { return value; };
    }
    // An empty getter brings the default back.
    void Set(std::function<T()> getter) { getter_ = std::move(getter); }

private:
    T missing_;
    std::function<T()> getter_;
};

// A value that knows whether it has changed since it was last read.
template <class T>
class ParameterCache {
public:
    explicit ParameterCache(T value) : value_(std::move(value)) {}
    explicit ParameterCache(std::function<T()> getter) : getter_(std::move(getter)) {}

    // True until the first read.
    bool IsDirty() {
        if (!is_dirty_ && getter_) is_dirty_ = Ask() != value_;
        return is_dirty_;
    }
    // When the getter fails, this is the last value, and the cache stays dirty.
    T Get() {
        const std::optional<T> value = getter_ ? Ask() : value_;
        is_dirty_ = !value;
        if (value) value_ = *value;
        return value_;
    }

private:
    std::optional<T> Ask() const {
        return tasks::InvokeTry(getter_, "ParameterCache<" + engine::NameOf(typeid(T)) + ">");
    }

    T value_{};
    std::function<T()> getter_;
    bool is_dirty_ = true;
};

// The parameters of a request, in the order in which they were added.
class CacheParametersTemplate {
public:
    // A parameter whose key is there already is replaced in its place.
    CacheParametersTemplate& AddParameter(std::string key, Value value);
    CacheParametersTemplate& AddParameter(std::string key, std::function<Value()> getter);

    // Stays true for good once a parameter was added or was seen to have changed.
    bool IsDirty();
    std::size_t Count() const { return parameters_.size(); }
    // Reads the parameters, which counts as having seen their changes.
    enum class Which { All, OnlyDirty };
    Dictionary GetDictionary(Which which);
    // The copy shares its parameters with this object: a change that one of them has read is no change for the other.
    CacheParametersTemplate Clone() const;

private:
    using Parameter = std::shared_ptr<ParameterCache<Value>>;
    CacheParametersTemplate& Put(std::string key, Parameter parameter);

    std::vector<std::pair<std::string, Parameter>> parameters_;
    bool is_dirty_ = false;
};

// --- how values are read ---

template <class T>
std::optional<T> Parameters::TryGet(std::string_view key) const {
    const Value* value = Find(key);
    if (!value || value->IsNull()) return std::nullopt;
    std::string error;
    auto converted = serialize::PrimitiveConvertControl::TryConvert<T>(*value, &error);
    if (!converted) LogFailure(error + "\nKey", key, *value, typeid(T));
    return converted;
}

template <class T>
std::optional<std::vector<T>> Parameters::GetAsList(std::string_view key) const {
    const Value stored = Get(key);
    const std::string* json = stored.If<std::string>();
    const Value list = json ? serialize::JsonConverter::FromJson(*json) : stored;
    const auto* values = list.If<engine::List>();
    if (!values && !json) return std::nullopt;
    if (!values || !std::ranges::all_of(*values, [](const Value& item) { return item.If<T>(); })) {
        LogFailure("Cannot cast key", key, stored, typeid(std::vector<T>));
        return std::nullopt;
    }
    std::vector<T> items;
    for (const Value& item : *values) items.push_back(item.As<T>());
    return items;
}

} // namespace core::modules
