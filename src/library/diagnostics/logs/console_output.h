#pragma once

#include "library/diagnostics/logs/filter.h"

namespace diagnostics::logs {

// Writes a line to the console channel of its level. The line does not come back into the log from there. Does nothing
// for a combination of levels.
void WriteToConsole(TypeLog level, std::string_view sender, std::string_view text);

// The output that writes to the console. It leaves out lines that the log got from the console.
class EngineConsoleOutput final : public ILogOutput, public IParametersUpdate {
public:
    explicit EngineConsoleOutput(std::shared_ptr<const GroupsManager> groups) : groups_(std::move(groups)) {}

    void OutputLog(const ILogProvider& provider, const LogData& record) override;
    void OnUpdateParameters(const Parameters& parameters) override;

private:
    std::shared_ptr<const GroupsManager> groups_;
    bool is_active_ = false;
};

} // namespace diagnostics::logs
