#include "library/server/client/events/limit_offline.h"

#include "library/core/runtime/application.h"

namespace server {

using core::runtime::ApplicationHelper;
using core::runtime::TimeInfo;

LimitOfflineGameService::LimitOfflineGameService(http::INetworkObserver& network, EventManager& events,
                                                 float limit_in_seconds)
    : network_(network),
      events_(events),
      limit_in_seconds_(limit_in_seconds),
      limit_(engine::TimeSpan::Seconds(limit_in_seconds),
             [this] { IsInternet() ? OnRestoreConnect() : NeedInternet(); }) {}

float LimitOfflineGameService::TimeLeftInSeconds() const {
    if (state_ != State::Lost) return 0;
    return std::max(0.f, limit_in_seconds_ - (TimeInfo::RealtimeStartupInSeconds() - lost_at_));
}

void LimitOfflineGameService::Active(bool is_active) {
    if (is_active == IsActive()) return;
    while_active_ = {};
    limit_.Stop();
    state_ = is_active ? State::Exist : State::None;
    if (!is_active) return;

    while_active_ += ApplicationHelper::GetInstance().AddApplicationPauseChangedListener(
        [this](bool is_paused) { OnPause(is_paused); }, ApplicationHelper::StateNow::Skip);
    while_active_ += network_.Internet().LostConnection.Subscribe(this, &LimitOfflineGameService::OnLostConnect);
    while_active_ += network_.Internet().RestoreConnection.Subscribe(this, &LimitOfflineGameService::OnRestoreConnect);
    if (!IsInternet()) OnLostConnect();
}

void LimitOfflineGameService::OnLostConnect() {
    if (state_ != State::Exist) return;
    state_ = State::Lost;
    lost_at_ = TimeInfo::RealtimeStartupInSeconds();
    limit_.Restart();
}

void LimitOfflineGameService::OnRestoreConnect() {
    state_ = State::Exist;
    limit_.Stop();
}

void LimitOfflineGameService::OnPause(bool is_paused) {
    if (std::exchange(was_away_, is_paused) && !is_paused && !IsInternet()) NeedInternet();
}

void LimitOfflineGameService::NeedInternet() {
    if (std::exchange(state_, State::Wait) == State::Wait) return;
    limit_.Stop();
    events_.SetEvent(OfflineEvents::InternetNeedConnect);
}

} // namespace server
