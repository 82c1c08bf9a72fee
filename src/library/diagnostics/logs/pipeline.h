// The two ends of the log: where records come from and where they go. One of either kind that is an
// `IParametersUpdate` too gets the configuration.
#pragma once

#include "library/diagnostics/frame/configuration.h"
#include "library/diagnostics/logs/record.h"

namespace diagnostics::logs {

class ILogProvider {
public:
    virtual ~ILogProvider() = default;
    // No two of the same are taken.
    virtual std::string Type() const;
    engine::Event<const ILogProvider&, const LogData&> GenerateEvent;

protected:
    // Raises it, from any thread.
    void SendLog(const LogData& record) const;
};

class ILogOutput {
public:
    virtual ~ILogOutput() = default;
    // No two of the same are taken.
    virtual std::string Type() const;
    // On the thread that logs, with the logs locked. What it throws keeps the record from the outputs after it.
    virtual void OutputLog(const ILogProvider& provider, const LogData& record) = 0;
};

// True for a record that may pass.
using CustomFilterLog = std::function<bool(const LogData& record)>;

} // namespace diagnostics::logs
