// For games that may be played without internet only for a while. It raises `InternetNeedConnect` when that is over,
// and at once when the player comes back to the game without internet.
#pragma once

#include "library/core/runtime/timers.h"
#include "library/server/client/events/event_manager.h"

namespace server {

class LimitOfflineGameService {
public:
    LimitOfflineGameService(http::INetworkObserver& network, EventManager& events, float limit_in_seconds);

    float MaxLimitTimeInSeconds() const { return limit_in_seconds_; }
    // 0 unless the time is running.
    float TimeLeftInSeconds() const;
    bool IsActive() const { return state_ != State::None; }
    void Active(bool is_active);

private:
    // In this order: switched off; without internet, the time is running; with internet; the time is over.
    enum class State { None, Lost, Exist, Wait };

    bool IsInternet() const { return network_.IsInternet() && network_.IsNetwork(); }
    void OnLostConnect();
    void OnRestoreConnect();
    void OnPause(bool is_paused);
    void NeedInternet();

    http::INetworkObserver& network_;
    EventManager& events_;
    const float limit_in_seconds_;
    State state_ = State::None;
    bool was_away_ = true;
    float lost_at_ = 0;
    core::runtime::TimerOnFrameLogic limit_;
    engine::Subscriptions while_active_;
};

} // namespace server
