#pragma once

#include "engine/outside/system_plugin.h"
#include "library/core/logging/logging.h"

namespace device_services::system_helper {

using engine::outside::ISystemPlugin;

// The answer to a yes-or-no question. After a failure it is "no", with the exception.
struct Result {
    bool Value = false;
    std::exception_ptr Exception;

    bool IsException() const { return bool(Exception); }
    explicit operator bool() const { return Value; }
    std::string ToString() const;
};

// The plug-in, which may be missing and may throw, and the log that hears of it.
struct GuardedPlugin {
    ISystemPlugin* plugin = nullptr;
    std::shared_ptr<core::logging::ILogging> logger;

    // Throws when the plug-in is missing.
    ISystemPlugin& Get() const;
    // An exception of the question is logged, and counts as "no".
    Result Ask(const core::logging::LogName& asker, const std::function<bool()>& question) const;
};

} // namespace device_services::system_helper
