// Dynamic properties: named values of the game for conditions and analytics, read at the moment they are needed.
#pragma once

#include "engine/base/event.h"
#include "engine/data/type.h"
#include "engine/expressions/expression.h"
#include "library/analytics/control.h"

namespace analytics::dynamic_properties {

using Subgroups = std::vector<std::string>;

// A property's description in log messages.
struct DynamicPropertyArgs {
    std::string ToString() const {
        return "Property name: " + PropertyName + ", result type: " + engine::NameOf(*ResultType);
    }

    std::string PropertyName;
    const std::type_info* ResultType = &typeid(engine::Value);
};

class IDynamicProperty : public IControl {
public:
    // Never changes: the conditions of configs on servers refer to properties by their names.
    virtual const std::string& Name() const = 0;
    virtual const std::type_info& DataType() const = 0;
    // The subgroup selects one of several values, such as the booster whose count is asked for. None when there is no
    // such value.
    virtual std::optional<engine::Value> TryGetValue(std::string_view subgroup) const = 0;
    // The same for several subgroups, or for none at all. Most properties do not support it and have no value then.
    virtual std::optional<engine::Value> TryGetValue(const Subgroups&) const { return std::nullopt; }

    // Raised between `Run` and `Stop`, by the few properties that notice their changes.
    engine::Event<> Changed;
    void Run() override {}
    void Stop() override {}

    DynamicPropertyArgs Args() const { return {Name(), &DataType()}; }
};

struct GenericDynamicPropertyCollectValueException : engine::Error {
    explicit GenericDynamicPropertyCollectValueException(DynamicPropertyArgs args)
        : Error("Can't collect value from generic dynamic property. Details: " + args.ToString()),
          Args(std::move(args)) {}

    DynamicPropertyArgs Args;
};

// A property whose values come from functions.
template <class T>
class GenericDynamicPropertyBase : public IDynamicProperty {
public:
    using CollectValue = std::function<std::optional<T>(std::string_view subgroup)>;
    using CollectForList = std::function<std::optional<T>(const Subgroups& subgroups)>;

    GenericDynamicPropertyBase(std::string name, CollectValue collect_value, CollectForList collect_for_list = {})
        : name_(std::move(name)),
          collect_value_(std::move(collect_value)),
          collect_for_list_(std::move(collect_for_list)) {}

    const std::string& Name() const final { return name_; }
    const std::type_info& DataType() const final { return typeid(T); }

protected:
    std::optional<T> TryCollectValue(std::string_view subgroup) const { return collect_value_(subgroup); }
    std::optional<T> TryCollectValue(const Subgroups& subgroups) const {
        return collect_for_list_ ? collect_for_list_(subgroups) : std::nullopt;
    }

    // Wraps what the function throws in a `GenericDynamicPropertyCollectValueException`.
    std::optional<T> CollectForReader(const auto& subgroups) const {
        try {
            return TryCollectValue(subgroups);
        } catch (...) {
            std::throw_with_nested(GenericDynamicPropertyCollectValueException(Args()));
        }
    }
    // Turns the value of an enumeration into its name.
    static std::optional<engine::Value> AsValue(std::optional<T> value) {
        if (!value) return std::nullopt;
        if constexpr (engine::NamedEnum<T>)
            return engine::ToText(*value);
        else
            return engine::expressions::Wrapped(*std::move(value));
    }

private:
    std::string name_;
    CollectValue collect_value_;
    CollectForList collect_for_list_;
};

// Calls its function at every read.
template <class T>
class GenericDynamicProperty final : public GenericDynamicPropertyBase<T> {
public:
    using GenericDynamicPropertyBase<T>::GenericDynamicPropertyBase;

    std::optional<engine::Value> TryGetValue(std::string_view subgroup) const override {
        return this->AsValue(this->CollectForReader(subgroup));
    }
    std::optional<engine::Value> TryGetValue(const Subgroups& subgroups) const override {
        return this->AsValue(this->CollectForReader(subgroups));
    }
};

} // namespace analytics::dynamic_properties
