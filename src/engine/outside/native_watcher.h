#pragma once

#include <functional>
#include <string>

namespace engine::outside {

// The maker's library that notices what the game can't: that it has frozen, or died. It calls back on any thread, with
// a stack, for as long as it lives.
class INativeWatcher {
public:
    using Callback = std::function<void(std::string stack)>;
    virtual ~INativeWatcher() = default;

    struct FreezeListener {
        // Called when the game responds again after a freeze.
        Callback on_app_not_responding;
        // Called at the start after a run that was killed while it was frozen.
        Callback on_check_previous_anr;
    };
    virtual void StartWatchdog(std::int64_t timeout_in_milliseconds, FreezeListener listener) = 0;
    virtual void CheckCrashes(Callback on_check_previous_crash) = 0;

    // Lines of the log, of which a crash report shows the last ones below its stack. A crashed run can no longer write
    // them to its log files.
    virtual void Remember(std::string_view lines) = 0;
};

} // namespace engine::outside
