// Texts of values, types, times and paths.
#pragma once

#include "engine/base/time.h"
#include "engine/data/value.h"

namespace core::runtime {

// Who attaches this to something gives it a text that is made when somebody wants to read it.
using LazyText = std::function<std::string()>;

// Empty for null, "True" and "False" for flags; lists and dictionaries as JSON, other objects by what they are.
std::string ToText(const engine::Value& value);
// None for null. When making the text throws: what was thrown, or none.
enum class OnFailure { ReturnNothing, ReturnException };
std::optional<std::string> ToStringSafe(const engine::Value& value, OnFailure on_failure);
// A type's name without the rooms that it stands in.
std::string SimpleNameOf(const std::type_info& type);

// As logs write it: "2026-12-20 06-18-05-123456 +3", with the offset in whole hours.
constexpr std::string_view log_time_pattern = "yyyy-MM-dd HH-mm-ss-ffffff z";
std::string GetFormattedTime(engine::DateTime time, std::string_view pattern = log_time_pattern);

// Empty texts that have room already, for what is put together often. From any thread.
class StringBuilderPool {
public:
    // The last one that came back, which has grown the most.
    static std::string GetStringBuilder(std::size_t capacity);
    static void Recycle(std::string builder);
    static std::string GetStringAndRecycle(std::string builder);
};

// --- paths ---

// The two joined; one that is empty or can't be a path is left out.
std::string CombineForDirectoryPath(std::string_view path1, std::string_view path2);
bool IsLegalStringForDirectoryPath(std::string_view path);
// Without what follows the last dot of the file's own name.
std::string_view RemoveExtensions(std::string_view path);

} // namespace core::runtime
