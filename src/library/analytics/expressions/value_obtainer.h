#pragma once

#include "library/analytics/dynamic_properties/dynamic_property.h"
#include "library/analytics/expressions/terms.h"

namespace analytics::expressions {

// Reads what one term stands for.
struct ValueObtainer {
    // A property that throws, has no value or has null is a failure. Without a subgroup the property is asked with an
    // empty list, which few of them answer.
    OperationResult<engine::Value> ObtainValue() const;
    bool operator==(const ValueObtainer&) const = default;

    dynamic_properties::IDynamicProperty* property;
    const dynamic_properties::IDynamicProperty* context_property;
    std::vector<SubgroupInfo> subgroup_infos;
};

} // namespace analytics::expressions
