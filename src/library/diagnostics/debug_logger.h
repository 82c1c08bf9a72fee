#pragma once

#include <memory>

#include "library/core/logging/logging.h"

namespace diagnostics {

// A place where a tester's code can leave a logger for itself. The center neither fills nor reads it.
class DebugLogger2 {
public:
    static void SetLogger(std::shared_ptr<core::logging::ILogging> logger) { logger_ = std::move(logger); }
    static std::shared_ptr<core::logging::ILogging> GetLogger() { return logger_; }

private:
    static inline std::shared_ptr<core::logging::ILogging> logger_;
};

} // namespace diagnostics
