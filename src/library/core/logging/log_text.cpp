#include "library/core/logging/log_text.h"

#include "engine/base/type.h"

namespace core::logging {

std::string ShortNameOf(const std::type_info& type) {
    const std::string name = app::SimpleNameOf(type);
    return name.size() >= 7 ? name : engine::NameOf(type);
}

void AppendWithBrackets(std::string& line, std::string_view text) {
    if (text.empty()) return;
    if (!text.starts_with('[')) line += '[';
    line += text;
    if (!text.ends_with(']')) line += ']';
}

} // namespace core::logging
