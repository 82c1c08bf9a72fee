// Cuts the player's time into sessions. One ends when the player stays away for longer than the time-out, or when the
// program has ended without a pause; the next begins at once when that is found out.
#pragma once

#include "library/analytics_clients/ulvo/basics/update_manager.h"
#include "library/analytics_clients/ulvo/events/standard_events.h"
#include "library/analytics_clients/ulvo/sessions/info_holder.h"

namespace ulvo {

class UMDSessionTimeoutControl {
public:
    UMDSessionTimeoutControl(double timeout_in_seconds, UMDSessionInfoHolder& holder, UMDUpdateManager& host);

    // Raises `SessionChanged` with the id of the saved session, and then continues that session or ends it.
    void Start();

    // The end of a session is always raised before the start of the next one, and carries the old session's id.
    engine::Event<const UMDEvent&> SessionStarted, SessionEnded;
    engine::Event<std::uint32_t> SessionChanged;

private:
    engine::Routine KeepTicking();
    void CheckSessionEnd();
    void CheckSessionStart();
    void RestartSession(UMDSessionTimeoutReason reason, std::uint64_t end);
    void StartSession();

    const double timeout_in_milliseconds_;
    UMDSessionInfoHolder& holder_;
    UMDUpdateManager& host_;
    engine::Subscription pauses_;
};

} // namespace ulvo
