// What is remembered of the present session. That it has ended is only known later, often in another run of the
// program.
#pragma once

#include "library/analytics_clients/ulvo/basics/options.h"
#include "library/analytics_clients/ulvo/basics/tools.h"
#include "library/analytics_clients/ulvo/events/event.h"
#include "library/server/http/connectivity/observers.h"

namespace ulvo {

// What is stored and can't be read counts as none, or 0. Times are milliseconds since 1970.
class UMDSessionInfoHolder {
public:
    UMDSessionInfoHolder(const UMDOptions& options, const UMDInternalOptions& internal_options,
                         UMDEventFactory& factory, UMDStorage& storage, const server::http::IWebObserver& internet);

    // As it was at the start of the program.
    bool IsFirstSessionPassed() const { return is_first_session_passed_; }
    void SetFirstSessionFlag() { storage_.SaveUint(UMDConstant::FirstSessionFlagKey, 1); }
    // Where there is none yet, the present second becomes it.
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
    // Makes one where there is none. Its time becomes that of the last sign of life.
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
