#pragma once

#include <memory>

#include "library/core/logging/logging.h"

namespace diagnostics {

// Holds a logger for a tester's own code. The diagnostic center neither sets nor uses it.
class DebugLogger2 {
public:
    static void SetLogger(std::shared_ptr<core::logging::ILogging> logger) { logger_ = std::move(logger); }
    static std::shared_ptr<core::logging::ILogging> GetLogger() { return logger_; }

private:
    static inline std::shared_ptr<core::logging::ILogging> logger_;
};

} // namespace diagnostics
