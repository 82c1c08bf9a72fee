// JSON text. Standard on both sides; readers and writers with rules of their own for numbers pass them in.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/value.h"

namespace engine {

struct JsonRules {
    // What a number's text means. By default whole numbers are int32 where they fit, then int64, else double.
    Value (*read_number)(std::string_view text) = nullptr;
    // By default the shortest form that reads back the same; NaN and infinity become null.
    void (*write_number)(std::string& out, const Value& number) = nullptr;
    // 0 writes all on one line.
    int indent = 0;
    // Deeper nesting is refused.
    int deepest = 256;
};

// Throws `FormatError` with line and column.
Value ReadJson(std::string_view text, const JsonRules& rules = {});
// None, and a place in `error`, when the text is no JSON.
std::optional<Value> TryReadJson(std::string_view text, std::string* error = nullptr, const JsonRules& rules = {});
// Objects of other types are written as null.
std::string WriteJson(const Value& value, const JsonRules& rules = {});
void WriteJsonText(std::string& out, std::string_view text);

} // namespace engine
