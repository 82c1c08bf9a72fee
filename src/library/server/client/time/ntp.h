// The time from a public time server.
#pragma once

#include "engine/net/datagram.h"
#include "library/core/logging/logging.h"
#include "library/core/runtime/timers.h"

namespace server {

class Ntp {
public:
    struct Settings {
        // Without a host nobody is asked, and every attempt fails.
        std::string host;
        int port = 123;
        float timeout_in_seconds = 5;
    };
    Ntp(Settings settings, core::logging::ILogging& logger);

    // Has the client stop when the application ends. `Dispose` takes that back.
    void Init();
    void Dispose();
    // Asks anew after every time-out, until an answer comes.
    void Synchronize();
    void StopSynchronize();

    // Unix seconds: those of the last answer, before the first those of the device.
    std::int64_t Time() const;
    bool IsBeginSynchronized() const { return timer_.IsProcess(); }
    bool IsSynchronized() const { return is_synchronized_; }
    bool IsFirstSynchronized() const { return time_.has_value(); }

    engine::Event<> Synchronized;
    engine::Event<> FailSynchronized;

private:
    void StartAttempt();
    void OnTimeout();
    engine::Routine AwaitAnswer();

    const Settings settings_;
    core::logging::ILogging& logger_;
    std::optional<std::int64_t> time_;
    bool is_synchronized_ = false;
    std::optional<engine::net::DatagramExchange> attempt_;
    engine::Routine poll_;
    core::runtime::TimerOnFrameLogic timer_;
    engine::Subscription quitting_;
};

// The Unix seconds at which the server sent it. None for what is too short or says no time.
std::optional<std::int64_t> ReadNtpAnswer(std::string_view bytes);

} // namespace server
