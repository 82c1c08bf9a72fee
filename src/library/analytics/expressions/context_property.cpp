/*
 * Serves one stored dictionary to expressions, both as a property and as a callable function. All
 * reads end in the lookup by a single key; they differ in how they report a missing one: the
 * property gives no value, the function throws.
 */
#include "library/analytics/expressions/context_property.h"

#include "library/analytics/expressions/terms.h"
#include "library/analytics/expressions/value_text.h"

namespace analytics::expressions {

using engine::Value;

void AnalyticsContextProperty::SetContext(const engine::Dictionary* context) {
    if (context)
        context_ = *context;
    else
        context_.Clear();
}

const std::string& AnalyticsContextProperty::Name() const {
    static const std::string name = AnalyticsContextPropertyName;
    return name;
}

std::optional<Value> AnalyticsContextProperty::TryGetValue(std::string_view key) const {
    const Value* const value = key.empty() ? nullptr : context_.Find(key);
    return value ? std::optional(*value) : std::nullopt;
}

// A term without a subgroup arrives as an empty list and gets no value.
std::optional<Value> AnalyticsContextProperty::TryGetValue(const dynamic_properties::Subgroups& keys) const {
    return keys.empty() ? std::nullopt : TryGetValue(keys[0]);
}

Value AnalyticsContextProperty::Evaluate(Arguments arguments) {
    if (arguments.empty()) return {};
    // An argument that has no text becomes the empty key, which is never found, so the call
    // throws.
    const std::string key = TextOf(arguments[0]).value_or("");
    if (auto value = TryGetValue(key)) return *std::move(value);
    throw engine::ArgumentError("Context argument " + key + " is not presented.");
}

} // namespace analytics::expressions
