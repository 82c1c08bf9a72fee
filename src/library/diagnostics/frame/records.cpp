/*
 * Formats seconds for the records.
 */
#include "library/diagnostics/frame/records.h"

#include <fmt/format.h>

namespace diagnostics {

std::string SecondsText(float seconds) {
    const std::string text = fmt::format("{:.3f}", seconds);
    // Rounding comes first, so 0.9996 gives "1.000" and keeps its digit.
    return text.starts_with("0.") ? text.substr(1) : text;
}

} // namespace diagnostics
