// The two ends of the log: providers, where records come from, and outputs, where they go. Those that derive from
// `IParametersUpdate` as well are told of the configuration.
#pragma once

#include "library/diagnostics/frame/configuration.h"
#include "library/diagnostics/logs/record.h"

namespace diagnostics::logs {

class ILogProvider {
public:
    virtual ~ILogProvider() = default;
    // Names this kind. A second one of the same type is not registered.
    virtual std::string Type() const;
    engine::Event<const ILogProvider&, const LogData&> GenerateEvent;

protected:
    // Raises `GenerateEvent`. May be called on any thread.
    void SendLog(const LogData& record) const;
};

class ILogOutput {
public:
    virtual ~ILogOutput() = default;
    // Names this kind. A second one of the same type is not registered.
    virtual std::string Type() const;
    // Called on the thread that logs, while `LockLogs()` is held. When it throws, the outputs behind it miss the
    // record.
    virtual void OutputLog(const ILogProvider& provider, const LogData& record) = 0;
};

// Answers whether the record may reach the outputs.
using CustomFilterLog = std::function<bool(const LogData& record)>;

} // namespace diagnostics::logs
