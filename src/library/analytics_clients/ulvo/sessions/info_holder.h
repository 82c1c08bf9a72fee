// The saved state of the current session. That a session has ended is only known later, often in another run of the
// program.
#pragma once

#include "library/analytics_clients/ulvo/basics/options.h"
#include "library/analytics_clients/ulvo/basics/tools.h"
#include "library/analytics_clients/ulvo/events/event.h"
#include "library/server/http/connectivity/observers.h"

namespace ulvo {

// Saved values that can't be read count as missing or 0. Times are in milliseconds since 1970.
class UMDSessionInfoHolder {
public:
    UMDSessionInfoHolder(const UMDOptions& options, const UMDInternalOptions& internal_options,
                         UMDEventFactory& factory, UMDStorage& storage, const server::http::IWebObserver& internet);

    // Whether the first session was logged by an earlier run of the program.
    bool IsFirstSessionPassed() const { return is_first_session_passed_; }
    void SetFirstSessionFlag() { storage_.SaveUint(UMDConstant::FirstSessionFlagKey, 1); }
    // The id of the current session. When there is none yet, the current time in seconds becomes the id.
    std::uint32_t GetSessionId();
    void SetSessionId(std::uint32_t id) { storage_.SaveUint(UMDConstant::SessionId, id); }

    // --- the last sign of life ---
    std::uint64_t Tick() const { return storage_.GetUlong(UMDConstant::SessionTick); }
    server::http::NetworkState NetworkState() const;
    void SaveTickInfo() { SaveTickInfo(UMDTools::MillisecondsFromUnixEra(), internet_.State()); }
    void ClearTickInfo() { SaveTickInfo(0, {}); }

    // --- the start ---
    const std::optional<UMDEvent>& SessionStart() const { return start_; }
    std::uint64_t SessionStartTime() const { return start_ ? start_->event_time : 0; }
    void RenewSessionStart();

    // --- the end, should the player not come back in time ---
    const std::optional<UMDEvent>& SessionEnd() const { return end_; }
    std::uint64_t SessionEndTime() const { return end_ ? end_->event_time : 0; }
    void RenewSessionEnd();
    // Adds parameters to the end event, and creates that if there is none. Sets its time to the last sign of life.
    void UpdateSessionEnd(const engine::Dictionary& parameters);
    void ClearSessionEnd();

private:
    void SaveTickInfo(std::uint64_t time, server::http::NetworkState state);
    std::optional<UMDEvent> Load(const char* key) const;
    UMDEvent Renew(const char* key, const char* name, const Parameters& configured);

    const UMDOptions& options_;
    const UMDInternalOptions& internal_options_;
    UMDEventFactory& factory_;
    UMDStorage& storage_;
    const server::http::IWebObserver& internet_;
    const bool is_first_session_passed_ = storage_.GetUint(UMDConstant::FirstSessionFlagKey) != 0;
    std::optional<UMDEvent> start_ = Load(UMDConstant::SessionStartProperties);
    std::optional<UMDEvent> end_ = Load(UMDConstant::SessionEndProperties);
};

} // namespace ulvo
