#pragma once

#include "library/diagnostics/logs/pipeline.h"

namespace app::logger {

// A source of log lines that bring their own stack trace. It can be added to the log module.
class ProjectLoggerDiagnosticCenterProvider final : public diagnostics::logs::ILogProvider {
public:
    std::string Type() const override { return "ProjectLogger"; }
    void OnGenerateEvent(core::logging::TypeLog type, diagnostics::logs::StackTrace stack, std::string_view message) {
        SendLog({type, std::move(stack), nullptr, Type(), message});
    }
};

} // namespace app::logger
