#pragma once

#include "library/diagnostics/logs/filter.h"

namespace diagnostics::logs {

// On the channel of its level, without coming back into the log. Nothing for a sum of levels.
void WriteToConsole(TypeLog level, std::string_view sender, std::string_view text);

// Shows on the console what did not come from there.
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
