/*
 * Holds back consent strings and events until the client exists, then hands them over. Once it
 * exists, events go straight to it.
 */
#include "library/analytics_clients/ulvo/early_senders.h"

#include "library/analytics_clients/ulvo/umd.h"

namespace ulvo {

static constexpr float pause_in_seconds = 0.5f;

// Takes the attributes by value, so the coroutine keeps its own copy across the waits.
static engine::Task<> SendAttributes(Parameters attributes) {
    while (!UMD::HasInstance()) co_await engine::RealSeconds(pause_in_seconds);
    UMD::Instance()->UpdateUserAttributes(attributes);
}

void IabStringsSender::SendIabStrings(Parameters strings) {
    if (strings && !strings->empty()) SendAttributes(std::move(strings)).Detach();
}

void DataEventSender::SendData(const std::string& name, Parameters parameters) {
    if (UMD::HasInstance()) return UMD::Instance()->LogEvent(name, std::move(parameters));
    cache_.emplace_back(name, std::move(parameters));
    if (cache_.size() > LimitCache) cache_.pop_front();
    // One waiting routine is enough: events that arrive meanwhile join the cache, and it sends
    // them all, oldest first.
    if (waiting_.IsDone()) (waiting_ = SendWhenPossible()).Start();
}

engine::Routine DataEventSender::SendWhenPossible() {
    while (!UMD::HasInstance()) co_await engine::RealSeconds(pause_in_seconds);
    for (const auto& [name, parameters] : std::exchange(cache_, {})) UMD::Instance()->LogEvent(name, parameters);
}

} // namespace ulvo
