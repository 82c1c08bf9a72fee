// The general conversion between flags, numbers and texts.
#pragma once

#include <optional>

#include "engine/data/value.h"

namespace core::serialize {

using engine::Dictionary;
using engine::List;
using engine::Value;

// A fraction becomes the nearest whole number, halves the even one. A text must be the whole number, or "true" or
// "false" in any letter case; a flag reads "True" or "False". None when the value is of no such kind or does not fit.
template <class T>
std::optional<T> ChangeType(const Value& value);

// Appends a number in the form that it has in all texts: "0.1", "1E+15". By default it is rounded to the digits that
// are exact.
void AppendReal(std::string& text, float number, int digits = 7);
void AppendReal(std::string& text, double number, int digits = 15);

} // namespace core::serialize
