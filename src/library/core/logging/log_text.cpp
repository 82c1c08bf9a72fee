#include "library/core/logging/log_text.h"

#include <cxxabi.h>
#include <fmt/args.h>
#include <fmt/format.h>

#include "engine/data/json.h"

namespace core::logging {

std::string ShortNameOf(const std::type_info& type) {
    const std::string name = runtime::SimpleNameOf(type);
    return name.size() >= 7 ? name : engine::NameOf(type);
}

void AppendWithBrackets(std::string& line, std::string_view text) {
    if (text.starts_with('[')) text.remove_prefix(1);
    if (text.ends_with(']')) text.remove_suffix(1);
    if (text.empty()) return;
    if (!line.ends_with('[')) line += '[';
    line += text;
    if (!line.ends_with(']')) line += ']';
}

void SafeAppendFormat(std::string& line, std::string_view format, const std::vector<std::string>& texts) {
    fmt::dynamic_format_arg_store<fmt::format_context> values;
    for (const std::string& text : texts) values.push_back(std::string_view(text));
    fmt::memory_buffer written;
    std::string failure;
    try {
        fmt::vformat_to(fmt::appender(written), format, values);
    } catch (...) {
        AppendFailure(failure, "StringBuilderExtensions.SafeAppendFormat");
    }
    line.append(written.data(), written.size()) += failure;
}

void AppendFailure(std::string& line, std::string_view operation) {
    const std::type_info* const type = abi::__cxa_current_exception_type();
    line += "....\n" + (type ? engine::NameOf(*type) : "") + ": " + engine::Describe(std::current_exception());
    line.append(" in ").append(operation) += '\n';
}

std::string detail::TextOfFields(const engine::Value& fields) {
    const std::string text = engine::WriteJson(fields);
    return text == "{}" ? "{<Empty>}" : text;
}

} // namespace core::logging
