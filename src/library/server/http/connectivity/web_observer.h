// Follows one pinger: tests at once when things are in doubt, and again after every interval.
#pragma once

#include <deque>

#include "library/server/http/connectivity/observers.h"
#include "library/server/http/connectivity/pingers.h"

namespace server::http {

// The last answers to an observer's tests, the oldest first.
struct PingInfo {
    static constexpr std::size_t MaxCountSavePingInfo = 5;
    std::deque<HttpResponseInfo> answers;
    // Whether the last test has brought an answer.
    bool IsActualPing = false;

    bool IsWasAnyPing() const { return !answers.empty(); }
};

class WebObserver final : public IWebObserver {
public:
    enum class WhileOk { KeepTesting, Rest };
    WebObserver(float interval_in_seconds, WhileOk while_ok) : interval_(interval_in_seconds), while_ok_(while_ok) {}
    // Sets the pinger. To be called before anything else.
    void Follow(std::shared_ptr<IPing> pinger);

    NetworkState State() const override { return state_; }
    void SetState(NetworkState state);
    void Ping() override;
    const PingInfo& LastPings() const { return pings_; }

private:
    void Check();
    void PlanCheck();
    void StopTesting();
    void TakeResult(bool is_success, const HttpResponseInfo* answer);
    void TellPingComplete(const HttpResponseInfo* answer);
    void TellChange(NetworkState previous, NetworkState state);

    float interval_;
    WhileOk while_ok_;
    std::shared_ptr<IPing> pinger_;
    engine::Subscription results_;
    NetworkState state_ = NetworkState::FullDisable;
    engine::Routine next_check_;
    std::optional<float> last_asked_;
    PingInfo pings_;
};

} // namespace server::http
