// The time as the backend sees it, whatever the device's clock is set to. The backend and a public time server are
// asked together: the first answer counts until the backend's is there.
#pragma once

#include "library/server/client/time/ntp.h"

namespace server {

class IRlvManager;

class TimeService {
public:
    using Callback = std::function<void(engine::DateTime utc_now)>;

    TimeService(IRlvManager& client, Ntp::Settings ntp, core::logging::ILogging& logger);

    // Begins to ask. Later calls do nothing.
    void Init();
    bool IsInit() const { return IsServerTimeInit() || ntp_time_; }
    bool IsServerTimeInit() const { return server_time_.has_value(); }

    // In UTC. Before any answer it is the device's.
    engine::DateTime CurrentTime() const;
    std::int64_t CurrentTimeInSeconds() const { return std::int64_t(CurrentTime().UnixSeconds()); }
    // As soon as it is known, which may be at once. What the callback uses must be a service.
    void GetTime(Callback callback);
    // As `GetTime`, for listeners that may not live as long as the service.
    [[nodiscard]] engine::Subscription WhenInitialized(std::function<void()> listener);

    // Raised whenever the backend and the time server have both failed. They are asked again.
    engine::Event<> FailInitialized;
    engine::Event<engine::DateTime> ChangeTime;

private:
    // A time that was told, which runs on with the time since the program began.
    struct ToldTime {
        explicit ToldTime(std::int64_t unix_seconds);
        engine::DateTime Now() const;
        std::int64_t unix_seconds;
        engine::TimeSpan told_at;
    };

    void RunRlvTimeRequest();
    void TakeServerTime(std::int64_t unix_seconds);
    void Take(std::optional<ToldTime>& time, std::int64_t unix_seconds);
    void NoteFailure(bool& has_failed);

    IRlvManager& client_;
    core::logging::ILogging& logger_;
    Ntp ntp_;
    std::optional<ToldTime> server_time_, ntp_time_;
    bool has_begun_ = false, has_server_failed_ = false, has_ntp_failed_ = false;
    engine::Event<> initialized_;
    engine::Subscriptions until_initialized_;
};

} // namespace server
