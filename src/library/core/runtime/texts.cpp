/*
 * Makes texts from loosely typed values, type names and times, lends out string memory, and joins
 * and cuts paths. `ToText` lets exceptions through, and `ToStringSafe` wraps it for callers that
 * can't have them. The pool is shared state behind one lock: a string is taken, filled and given
 * back, either by `Recycle` or by `GetStringAndRecycle`.
 */
#include "library/core/runtime/texts.h"

#include <filesystem>
#include <mutex>

#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/data/json.h"
#include "engine/data/type.h"

namespace core::runtime {

std::string ToText(const engine::Value& value) {
    using engine::ValueKind;
    switch (value.Kind()) {
        case ValueKind::Null:
            return {};
        case ValueKind::Flag:
            return value.As<bool>() ? "True" : "False";
        case ValueKind::Text:
            return value.As<std::string>();
        case ValueKind::Object:
            // An exception and a lazy text are looked for first, because they too are objects and
            // would else read as the name of their type.
            if (const auto exception = value.Object<std::exception_ptr>()) return engine::Describe(*exception);
            if (const auto text = value.Object<LazyText>()) return (*text)();
            return engine::NameOf(*value.As<engine::AnyObject>().type);
        default:
            return engine::WriteJson(value);
    }
}

std::optional<std::string> ToStringSafe(const engine::Value& value, OnFailure on_failure) {
    try {
        if (!value.IsNull()) return ToText(value);
    } catch (...) {
        if (on_failure == OnFailure::ReturnException) return engine::Describe(std::current_exception());
    }
    // Reached for null and for an exception that the caller wants dropped.
    return std::nullopt;
}

std::string SimpleNameOf(const std::type_info& type) {
    const std::string name = engine::NameOf(type);
    // The search ends at the first "<", so that namespaces in template arguments don't count:
    // "a::List<b::Item>" gives "List<b::Item>".
    const std::size_t room = name.substr(0, name.find('<')).rfind("::");
    return room == std::string::npos ? name : name.substr(room + 2);
}

std::string GetFormattedTime(engine::DateTime time, std::string_view pattern) {
    return engine::Format(time.ToLocal(), pattern.empty() ? log_time_pattern : pattern);
}

// The pool is never freed, because the last log lines are written while the program ends.
static std::mutex& builders_lock = *new std::mutex;
static std::vector<std::string>& builders = *new std::vector<std::string>;

std::string StringBuilderPool::GetStringBuilder(std::size_t capacity) {
    std::string builder;
    {
        const std::scoped_lock lock(builders_lock);
        if (!builders.empty()) {
            builder = std::move(builders.back());
            builders.pop_back();
        }
    }
    // Done after the lock is released, so that an allocation does not hold up other threads. A
    // reused string that is already larger keeps its memory.
    builder.reserve(capacity);
    return builder;
}

void StringBuilderPool::Recycle(std::string builder) {
    // A string that was moved from has no memory to reuse.
    if (builder.capacity() == std::string().capacity()) return;
    builder.clear();
    const std::scoped_lock lock(builders_lock);
    builders.push_back(std::move(builder));
}

std::string StringBuilderPool::GetStringAndRecycle(std::string builder) {
    // This has to be a copy: moving would hand the large buffer to the caller and leave nothing
    // for the pool.
    std::string text = builder;
    Recycle(std::move(builder));
    return text;
}

bool IsLegalStringForDirectoryPath(std::string_view path) {
    return !path.empty() && path.find('\0') == std::string_view::npos;
}

std::string CombineForDirectoryPath(std::string_view path1, std::string_view path2) {
    if (!IsLegalStringForDirectoryPath(path1)) path1 = {};
    if (!IsLegalStringForDirectoryPath(path2)) path2 = {};
    if (path1.empty() || path2.empty()) return std::string(path1.empty() ? path2 : path1);
    // An absolute second path replaces the first: "a" and "/b" give "/b".
    return std::filesystem::path(path1) / path2;
}

std::string_view RemoveExtensions(std::string_view path) {
    const std::size_t dot = path.rfind('.'), folder = path.find_last_of("/\\");
    // A dot before the last separator belongs to a folder: "a.b/c" stays whole, while "a/b.tar.gz"
    // becomes "a/b.tar". The result is a view into the caller's text.
    const bool is_in_name = dot != std::string_view::npos && (folder == std::string_view::npos || dot > folder);
    return is_in_name ? path.substr(0, dot) : path;
}

} // namespace core::runtime
