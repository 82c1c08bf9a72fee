// Texts of values, types, times and paths.
#pragma once

#include "engine/base/time.h"
#include "engine/data/value.h"

namespace core::runtime {

// A text that is only made when somebody reads it. A `Value` holds it as `std::shared_ptr<LazyText>`.
using LazyText = std::function<std::string()>;

// Empty for null, "True" and "False" for flags; lists and dictionaries as JSON, other objects by the name of their
// type.
std::string ToText(const engine::Value& value);
// None for null. When making the text throws, the text of the exception or none.
enum class OnFailure { ReturnNothing, ReturnException };
std::optional<std::string> ToStringSafe(const engine::Value& value, OnFailure on_failure);
// A type's name without its namespaces.
std::string SimpleNameOf(const std::type_info& type);

// As logs write it: "2026-12-20 06-18-05-123456 +3", with the offset in whole hours.
constexpr std::string_view log_time_pattern = "yyyy-MM-dd HH-mm-ss-ffffff z";
std::string GetFormattedTime(engine::DateTime time, std::string_view pattern = log_time_pattern);

// Reuses the memory of strings that are put together often. Can be called from any thread.
class StringBuilderPool {
public:
    // An empty string. The one that was returned last is reused first.
    static std::string GetStringBuilder(std::size_t capacity);
    static void Recycle(std::string builder);
    static std::string GetStringAndRecycle(std::string builder);
};

// --- paths ---

// Joins the two paths. One that is empty or can't be a path is left out.
std::string CombineForDirectoryPath(std::string_view path1, std::string_view path2);
bool IsLegalStringForDirectoryPath(std::string_view path);
// The path without the extension of its file.
std::string_view RemoveExtensions(std::string_view path);

} // namespace core::runtime
