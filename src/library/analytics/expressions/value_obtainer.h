#pragma once

#include "library/analytics/dynamic_properties/dynamic_property.h"
#include "library/analytics/expressions/terms.h"

namespace analytics::expressions {

// Reads the value of one term of an expression.
struct ValueObtainer {
    // Fails when the property throws, has no value or has the value null. A term without a subgroup reads the property
    // with an empty list, which most properties do not support.
    OperationResult<engine::Value> ObtainValue() const;
    bool operator==(const ValueObtainer&) const = default;

    dynamic_properties::IDynamicProperty* property;
    const dynamic_properties::IDynamicProperty* context_property;
    std::vector<SubgroupInfo> subgroup_infos;
};

} // namespace analytics::expressions
