#pragma once

#include "library/core/logging/logging.h"

namespace core::logging {

// Keeps the lines of every level. Each begins with its level: "Warning: ...".
struct KeptLog final : ILogging {
    bool IsLog(TypeLog, const LogName&, const LogName&) override { return true; }
    void Log(TypeLog level, const LogName&, const LogName&, std::string_view message) override {
        lines.push_back(engine::ToText(level) + ": " + std::string(message));
        if (after_each_line) after_each_line();
    }
    // How many lines hold the text.
    int Count(std::string_view text) const {
        return int(std::ranges::count_if(lines, [&](const auto& line) { return line.find(text) != line.npos; }));
    }

    std::vector<std::string> lines;
    std::function<void()> after_each_line;
};

} // namespace core::logging
