#pragma once

#include "engine/expressions/expression.h"
#include "library/core/serialize/change_type.h"

namespace analytics::expressions {

// The text of a boolean, number, string, version or date; none for any other value.
inline std::optional<std::string> TextOf(const engine::Value& value) {
    const auto ordered = value.Object<engine::expressions::Ordered>();
    return ordered ? ordered->ToText() : core::serialize::ChangeType<std::string>(value);
}

} // namespace analytics::expressions
