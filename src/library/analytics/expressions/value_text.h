#pragma once

#include "engine/expressions/expression.h"
#include "library/core/serialize/change_type.h"

namespace analytics::expressions {

// Of flags, numbers, texts, versions and dates; none for all else.
inline std::optional<std::string> TextOf(const engine::Value& value) {
    const auto ordered = value.Object<engine::expressions::Ordered>();
    return ordered ? ordered->ToText() : core::serialize::ChangeType<std::string>(value);
}

} // namespace analytics::expressions
