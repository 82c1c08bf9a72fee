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
        // When the game answers again.
        Callback on_app_not_responding;
        // For a freeze that an earlier run did not outlive.
        Callback on_check_previous_anr;
    };
    virtual void StartWatchdog(std::int64_t timeout_in_milliseconds, FreezeListener listener) = 0;
    virtual void CheckCrashes(Callback on_check_previous_crash) = 0;

    // A run that dies can't write what waits for its log files. The last of these lines stand below its stack.
    virtual void Remember(std::string_view lines) = 0;
};

} // namespace engine::outside
