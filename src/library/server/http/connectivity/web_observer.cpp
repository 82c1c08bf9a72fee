#include "library/server/http/connectivity/web_observer.h"

#include "library/server/http/sending/later.h"

namespace server::http {

void WebObserver::Follow(std::shared_ptr<IPing> pinger) {
    pinger_ = std::move(pinger);
    results_ = pinger_->Complete.Subscribe(this, &WebObserver::TakeResult);
}

void WebObserver::SetState(NetworkState state) {
    const NetworkState previous = std::exchange(state_, state);
    if (state == previous) return;
    if (state == NetworkState::WaitConnect || state == NetworkState::BadConnect) {
        Check();
    } else {
        next_check_ = {};
        if (state == NetworkState::Ok && while_ok_ == WhileOk::KeepTesting) PlanCheck();
        StopTesting();
    }
    // A test that has ended at once has told of a newer state already.
    if (state_ == state) TellChange(previous, state);
}

void WebObserver::Ping() {
    if (last_asked_ && Now() < *last_asked_ + 1) return;
    last_asked_ = Now();
    if (!pinger_->IsPing()) pinger_->Ping();
}

void WebObserver::Check() {
    PlanCheck();
    if (IsConnect())
        pinger_->Ping();
    else
        pinger_->PingAll();
}

void WebObserver::PlanCheck() {
    next_check_ = CallAfter(interval_, [this] { Check(); });
}

void WebObserver::StopTesting() {
    if (!pinger_->IsPing()) return;
    pinger_->StopPing();
    TellPingComplete(nullptr);
}

void WebObserver::TakeResult(bool is_success, const HttpResponseInfo* answer) {
    if (state_ != NetworkState::FullDisable) SetState(is_success ? NetworkState::Ok : NetworkState::BadConnect);
    TellPingComplete(answer);
}

void WebObserver::TellPingComplete(const HttpResponseInfo* answer) {
    pings_.IsActualPing = answer != nullptr;
    if (answer) pings_.answers.push_back(*answer);
    if (pings_.answers.size() > PingInfo::MaxCountSavePingInfo) pings_.answers.pop_front();
    PingComplete.RaiseToEach();
}

void WebObserver::TellChange(NetworkState previous, NetworkState state) {
    ChangeState.RaiseToEach();
    if (state == NetworkState::Ok)
        RestoreConnection.RaiseToEach();
    else if (state == NetworkState::BadConnect || (state == NetworkState::FullDisable && previous == NetworkState::Ok))
        LostConnection.RaiseToEach();
}

} // namespace server::http
