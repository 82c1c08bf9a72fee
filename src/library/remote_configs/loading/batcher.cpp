/*
 * Gathers config requests that come close together and passes them on in batches. `Load` puts an
 * entry in the waiting list and starts one delayed routine, which marks the unsent entries as sent
 * and hands them to the sender. An entry stays in the list until `Complete`, or an exception from
 * the sender, takes it out and ends its task.
 */
#include "library/remote_configs/loading/batcher.h"

#include "engine/data/json.h"
#include "library/remote_configs/parameters.h"

namespace remote_configs {

using core::logging::TypeLog;

static constexpr int shortest_timer_in_ms = 100;

static std::string TextOf(const ConfigRequestData& config) { return engine::WriteJson(engine::ToValue(config)); }
// Rounds up, and needs a `by` above zero.
static std::size_t DividedUp(std::size_t count, std::size_t by) { return (count + by - 1) / by; }

engine::Task<ConfigResult> ConfigRequestsButcher::Load(const ConfigRequestData& config) {
    // Name, hash and length are all compared, so the same name with another hash gets an entry of
    // its own.
    const auto same = std::ranges::find(waiting_, config, &Waiting::config);
    if (same != waiting_.end()) return same->completion.Task();
    waiting_.push_back({config});
    if (!std::exchange(is_send_coming_, true)) {
        sending_ = SendSoon();
        sending_.Start();
    }
    return waiting_.back().completion.Task();
}

engine::Routine ConfigRequestsButcher::SendSoon() {
    if (const int delay = delay_in_ms_(); delay >= shortest_timer_in_ms)
        co_await engine::RealSeconds(float(delay) / 1000);
    else
        co_await engine::NextFrame();
    is_send_coming_ = false;

    Batch due;
    for (Waiting& entry : waiting_)
        if (!std::exchange(entry.is_sent, true)) due.push_back(entry.config);
    if (due.empty()) co_return;
    // Evens out the batches: 25 entries with a largest batch of 10 need 3 requests, so the size is
    // 9 and they carry 9, 9 and 7.
    const std::size_t size = DividedUp(due.size(), DividedUp(due.size(), largest_batch_));
    for (std::size_t first = 0; first < due.size(); first += size)
        Send({due.begin() + first, due.begin() + std::min(first + size, due.size())});
}

void ConfigRequestsButcher::Send(const Batch& batch) {
    if (const auto log = LogAt(TypeLog::Trace)) {
        std::string text = "Send configs request:";
        for (const ConfigRequestData& config : batch) text += "\n" + TextOf(config);
        log.Log(text);
    }
    try {
        send_(batch);
    } catch (...) {
        bool is_told = false;
        // Entries that were completed before the exception are no longer in the list and keep
        // their result.
        for (const ConfigRequestData& config : batch)
            if (auto entry = Take(config)) is_told |= entry->completion.TryFail(std::current_exception());
        if (!is_told) LogAt(TypeLog::Trace).LogFormat("SendConfigRequests\n{0}", std::current_exception());
    }
}

void ConfigRequestsButcher::Complete(const ConfigRequestData& config, ConfigResult result) {
    if (const auto log = LogAt(TypeLog::Trace)) log.Log("End request config(" + TextOf(config) + ")");
    if (auto entry = Take(config)) entry->completion.TrySet(std::move(result));
}

// The entry leaves the list before its task ends, so a second answer for it finds nothing.
std::optional<ConfigRequestsButcher::Waiting> ConfigRequestsButcher::Take(const ConfigRequestData& config) {
    const auto place = std::ranges::find(waiting_, config, &Waiting::config);
    if (place == waiting_.end()) return std::nullopt;
    Waiting entry = std::move(*place);
    waiting_.erase(place);
    return entry;
}

} // namespace remote_configs
