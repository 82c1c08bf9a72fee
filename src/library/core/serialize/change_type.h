// The general conversion between flags, numbers and texts.
#pragma once

#include <optional>

#include "engine/base/value.h"

namespace core::serialize {

using engine::Dictionary;
using engine::List;
using engine::Value;

// A fraction becomes the nearest whole number, halves the even one. A text must be the whole number, or "true" or
// "false" in any letter case; a flag reads "True" or "False". None when the value is of no such kind or does not fit.
template <class T>
std::optional<T> ChangeType(const Value& value);

} // namespace core::serialize
