// What conditions and statistics may ask about the game: named values, read at the moment they are needed.
#pragma once

#include "engine/base/event.h"
#include "engine/data/type.h"
#include "engine/expressions/expression.h"

namespace analytics::dynamic_properties {

class IDynamicProperty {
public:
    virtual ~IDynamicProperty() = default;

    // Conditions on servers refer to it.
    virtual const std::string& Name() const = 0;
    virtual const std::type_info& DataType() const = 0;
    // The subgroup selects one of several values, such as the kind of a booster. None while there is no such value.
    virtual std::optional<engine::Value> TryGetValue(std::string_view subgroup) const = 0;
    // Several subgroups, or none at all. Few properties know them.
    virtual std::optional<engine::Value> TryGetValue(const std::vector<std::string>&) const { return std::nullopt; }

    // For the few that watch something, between `Run` and `Stop`.
    engine::Event<> Changed;
    virtual void Run() {}
    virtual void Stop() {}
};

struct GenericDynamicPropertyCollectValueException : engine::Error {
    using Error::Error;
};

// Asks a function every time.
template <class T>
class GenericDynamicProperty final : public IDynamicProperty {
public:
    using CollectValue = std::function<std::optional<T>(std::string_view subgroup)>;

    GenericDynamicProperty(std::string name, CollectValue collect_value)
        : name_(std::move(name)), collect_value_(std::move(collect_value)) {}

    const std::string& Name() const override { return name_; }
    const std::type_info& DataType() const override { return typeid(T); }
    using IDynamicProperty::TryGetValue;
    // Throws `GenericDynamicPropertyCollectValueException` around whatever the function throws.
    std::optional<engine::Value> TryGetValue(std::string_view subgroup) const override {
        try {
            if (auto value = collect_value_(subgroup)) return engine::expressions::Wrapped(*std::move(value));
            return std::nullopt;
        } catch (...) {
            std::throw_with_nested(GenericDynamicPropertyCollectValueException(
                "Can't collect value from generic dynamic property. Details: Property name: " + name_ +
                ", result type: " + engine::NameOf(typeid(T))));
        }
    }

private:
    std::string name_;
    CollectValue collect_value_;
};

} // namespace analytics::dynamic_properties
