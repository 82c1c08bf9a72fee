/*
 * Sends log records to the engine's console. Records that came from there or carry the mark of the
 * diagnostics are dropped first; the rest get a label in front, if they have one, and go to the
 * channel of their level.
 */
#include "library/diagnostics/logs/console_output.h"

#include <fmt/format.h>

#include "library/diagnostics/logs/providers.h"

namespace diagnostics::logs {

void WriteToConsole(TypeLog level, std::string_view sender, std::string_view text) {
    // Must live until the engine call in the return has finished, since its scope covers that
    // call.
    const engine::ConsoleOnly no_echo;
    switch (level) {
        case TypeLog::Exception:
            return engine::LogException(sender, text);
        case TypeLog::Error:
            return engine::LogError(sender, text);
        case TypeLog::Warning:
            return engine::LogWarning(sender, text);
        case TypeLog::None:
        case TypeLog::Info:
        case TypeLog::Debug:
        case TypeLog::Trace:
        case TypeLog::All:
            return engine::Log(sender, text);
    }
}

void EngineConsoleOutput::OutputLog(const ILogProvider& provider, const LogData& record) {
    if (!is_active_ || dynamic_cast<const EngineCallbackLogProvider*>(&provider)) return;
    if (ContainsIgnoringCase(record.message, "[DiagnosticCenter]")) return;
    // The group goes before the tag. A record "up" in group "Net" is written as "[Net]up".
    std::string_view label = groups_->GetGroup(record);
    if (label.empty()) label = record.tag;
    const std::string_view sender = record.sender ? record.sender->name : std::string_view();
    if (label.empty()) return WriteToConsole(record.type, sender, record.message);
    WriteToConsole(record.type, sender, fmt::format("[{}]{}", label, record.message));
}

void EngineConsoleOutput::OnUpdateParameters(const Parameters& parameters) {
    // A missing key keeps the present state, so the output stays off until the configuration turns
    // it on.
    is_active_ = parameters.Get<bool>("consoleOutputEnable", is_active_);
}

} // namespace diagnostics::logs
