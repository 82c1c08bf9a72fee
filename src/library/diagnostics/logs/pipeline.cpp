/*
 * Names providers and outputs by their dynamic type, and holds the lock while the subscribers
 * handle a record.
 */
#include "library/diagnostics/logs/pipeline.h"

namespace diagnostics::logs {

std::string ILogProvider::Type() const { return FullNameOf(typeid(*this)); }
std::string ILogOutput::Type() const { return FullNameOf(typeid(*this)); }

void ILogProvider::SendLog(const LogData& record) const {
    const auto lock = LockLogs();
    GenerateEvent.Raise(*this, record);
}

} // namespace diagnostics::logs
