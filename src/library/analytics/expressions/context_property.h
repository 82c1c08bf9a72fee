#pragma once

#include "library/analytics/dynamic_properties/dynamic_property.h"
#include "library/analytics/expressions/functions.h"

namespace analytics::expressions {

// The context of the last notice. Expressions read its values as {key}, or as AnalyticsContext('key').
class AnalyticsContextProperty final : public dynamic_properties::IDynamicProperty, public IFunction {
public:
    // Keeps a copy of the context; null clears it.
    void SetContext(const engine::Dictionary* context);
    const engine::Dictionary& Context() const { return context_; }

    const std::string& Name() const override;
    const std::type_info& DataType() const override { return typeid(engine::Value); }
    std::optional<engine::Value> TryGetValue(std::string_view key) const override;
    // Reads the first key and ignores the others.
    std::optional<engine::Value> TryGetValue(const dynamic_properties::Subgroups& keys) const override;
    // Throws `ArgumentError` for a key that is not there.
    engine::Value Evaluate(Arguments arguments) override;

private:
    engine::Dictionary context_;
};

} // namespace analytics::expressions
