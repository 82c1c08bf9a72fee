// Reads and writes JSON by the standard. `JsonRules` are for servers and files that depart from it.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/data/value.h"

namespace engine {

struct JsonRules {
    // Reads a number. By default whole numbers become int32 where they fit, then int64, and all others double.
    Value (*read_number)(std::string_view text) = nullptr;
    // Writes a number. By default in its shortest form that reads back as the same number; NaN and infinity become
    // null.
    void (*write_number)(std::string& out, const Value& number) = nullptr;
    // Writes a value that holds an object of another type. By default as null.
    void (*write_object)(std::string& out, const Value& object) = nullptr;
    // Reads what others left broken: null stands for what can't be read, commas may be missing or doubled, and what
    // follows the value is passed over.
    bool is_forgiving = false;
    // Writes every character beyond ASCII as an escape.
    bool is_ascii_only = false;
    // 0 writes all on one line.
    int indent = 0;
    // Deeper nesting is refused.
    int deepest = 256;
};

// Throws `FormatError` with line and column. A forgiving reader does so only for too deep a nesting and a broken \u.
Value ReadJson(std::string_view text, const JsonRules& rules = {});
// None, and a place in `error`, when the text is no JSON.
std::optional<Value> TryReadJson(std::string_view text, std::string* error = nullptr, const JsonRules& rules = {});
std::string WriteJson(const Value& value, const JsonRules& rules = {});
void WriteJsonText(std::string& out, std::string_view text, const JsonRules& rules = {});

} // namespace engine
