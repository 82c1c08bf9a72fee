#include "library/analytics_clients/ulvo/sessions/timeout_control.h"

#include <fmt/format.h>

#include "library/analytics_clients/ulvo/basics/debug_logger.h"

namespace ulvo {

// Older versions saved the last sign of life in seconds. Numbers below this limit can't be a present time in
// milliseconds.
static std::uint64_t InMilliseconds(std::uint64_t tick) { return tick < 100'000'000'000 ? tick * 1000 : tick; }

UMDSessionTimeoutControl::UMDSessionTimeoutControl(double timeout_in_seconds, UMDSessionInfoHolder& holder,
                                                   UMDUpdateManager& host)
    : timeout_in_milliseconds_(timeout_in_seconds * 1000),
      holder_(holder),
      host_(host),
      pauses_(host.ApplicationPause.Subscribe(
          [this](bool is_paused) { is_paused ? CheckSessionEnd() : CheckSessionStart(); })) {
    DebugLogger::Log(fmt::format("UMD Session timeout is set to {} seconds.", timeout_in_seconds));
}

void UMDSessionTimeoutControl::Start() {
    SessionChanged.Raise(holder_.GetSessionId());
    host_.StartRoutine(KeepTicking());
    CheckSessionStart();
}

engine::Routine UMDSessionTimeoutControl::KeepTicking() {
    while (true) {
        co_await engine::RealSeconds(UMDConstant::SessionTickTime);
        holder_.SaveTickInfo();
    }
}

void UMDSessionTimeoutControl::CheckSessionEnd() {
    holder_.RenewSessionEnd();
    holder_.SaveTickInfo();
}

void UMDSessionTimeoutControl::CheckSessionStart() {
    const std::uint64_t now = UMDTools::MillisecondsFromUnixEra();
    const std::uint64_t start = holder_.SessionStartTime(), end = holder_.SessionEndTime();
    DebugLogger::Debug(
        fmt::format("Check session start: timeout {} (ms), now {} (ms from unix era), sessionEnd {}, sessionStart {}",
                    timeout_in_milliseconds_, now, end, start));
    if (end != 0) {
        // Unsigned: after the clock was set back this is huge, which ends the session as well.
        const std::uint64_t away = now - end;
        DebugLogger::Debug(fmt::format("sessionEnd time exists, diff from now is {} (ms), timeout is {} (ms)", away,
                                       timeout_in_milliseconds_));
        if (timeout_in_milliseconds_ < double(away)) {
            DebugLogger::Debug("This is SessionEnd event by timeout.");
            RestartSession(UMDSessionTimeoutReason::Timeout, end);
        }
    } else if (start != 0) {
        DebugLogger::Debug(
            "sessionEnd time doesn't exist, but sessionStart time do. This is SessionEnd event by UnexpectedAppExit.");
        const std::uint64_t tick = holder_.Tick();
        RestartSession(UMDSessionTimeoutReason::UnexpectedAppExit, tick < start ? InMilliseconds(tick) : tick);
    } else {
        DebugLogger::Debug("Neither sessionEnd nor sessionStart time exist, this is new SessionStart event.");
        StartSession();
    }
    holder_.SaveTickInfo();
    holder_.ClearSessionEnd();
}

void UMDSessionTimeoutControl::RestartSession(UMDSessionTimeoutReason reason, std::uint64_t end) {
    const std::uint64_t start = holder_.SessionStartTime();
    const std::uint64_t duration = start != 0 && start < end ? end - start : 0;
    holder_.UpdateSessionEnd({{"reason", engine::ToText(reason)},
                              {"duration", double(duration) / 1000},
                              {"network_state", engine::ToText(holder_.NetworkState())}});
    SessionEnded.Raise(*holder_.SessionEnd());
    StartSession();
}

void UMDSessionTimeoutControl::StartSession() {
    const std::uint32_t id = UMDTools::SecondsFromUnixEra();
    holder_.SetSessionId(id);
    SessionChanged.Raise(id);
    holder_.RenewSessionStart();
    SessionStarted.Raise(*holder_.SessionStart());
}

} // namespace ulvo
