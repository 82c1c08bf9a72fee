#include "library/diagnostics/logs/console_output.h"

#include "library/diagnostics/logs/providers.h"

namespace diagnostics::logs {

void WriteToConsole(TypeLog level, std::string_view sender, std::string_view text) {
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
    std::string text(groups_->GetGroup(record));
    if (text.empty()) text = record.tag;
    if (!text.empty()) text = "[" + text + "]";
    WriteToConsole(record.type, record.sender ? record.sender->name : "", text + record.message);
}

void EngineConsoleOutput::OnUpdateParameters(const Parameters& parameters) {
    is_active_ = parameters.Get<bool>("consoleOutputEnable", is_active_);
}

} // namespace diagnostics::logs
