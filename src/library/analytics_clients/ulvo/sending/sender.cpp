/*
 * Moves events from the queue into requests. A routine wakes after each pause, fills
 * `events_in_progress_` up to a limit and sends that whole list; an urgent event joins the list
 * and goes out without the pause. Each answer takes its events off the list, and off the queue too
 * if they arrived. It also sets the failure count, which decides the next pause.
 */
#include "library/analytics_clients/ulvo/sending/sender.h"

#include <fmt/format.h>

#include "engine/device/device.h"
#include "engine/net/web_request.h"
#include "library/analytics_clients/ulvo/basics/debug_logger.h"
#include "library/server/http/messages/secrets.h"

namespace ulvo {

using engine::device::NetworkReachability;
using engine::device::Reachability;

UMDEventPacketsSender::UMDEventPacketsSender(const UMDOptions& options, const UMDInternalOptions& internal_options,
                                             const UMDCrypt& crypt, UMDEventPacketsListManager& queue,
                                             UMDUpdateManager& host)
    : options_(options), internal_options_(internal_options), crypt_(crypt), queue_(queue), host_(host) {
    additions_ = queue.ElementsWereAdded.Subscribe([this](const Packet& packet, Urgency urgency) {
        if (urgency != Urgency::ImmediateSend) return StartProcessing();
        // Joins the list first, because `ForceSendPackage` sends only what is there. The limit of
        // `PickEvents` does not apply here.
        events_in_progress_.push_back(packet);
        ForceSendPackage();
    });
}

void UMDEventPacketsSender::StartProcessing() {
    // The flag is set before the routine starts, so that there is one routine at a time.
    if (!std::exchange(is_running_, true)) host_.StartRoutine(Wait());
}

engine::Routine UMDEventPacketsSender::Wait() {
    while (!queue_.Events().empty()) {
        co_await engine::RealSeconds(GetRepeatPauseTime());
        // Being offline doesn't count as a failure, so the pause does not grow.
        if (NetworkReachability() == Reachability::None) continue;
        PickEvents();
        ForceSendPackage();
    }
    is_running_ = false;
}

float UMDEventPacketsSender::GetRepeatPauseTime() const {
    constexpr float pauses[]{0, 1, 2, 4, 8, 30, 60};
    // With a setting of 5, the pause is 0 + 5 = 5 seconds without failures, 4 + 5 = 9 after three,
    // and 60 + 5 = 65 from the sixth on. Settings below 1 count as 1.
    return pauses[std::min<std::size_t>(failures_, std::size(pauses) - 1)] +
           float(std::max(options_.config.min_pause_between_send_requests, 1));
}

void UMDEventPacketsSender::PickEvents() {
    const std::size_t limit = NetworkReachability() == Reachability::LocalNetwork
                                  ? UMDConstant::MaxPacketsInProcessWifi
                                  : UMDConstant::MaxPacketsInProcessMobile;
    // Events still in flight keep their places and count towards the limit, so nothing is added
    // while the list is full.
    for (const Packet& packet : queue_.Events()) {
        if (events_in_progress_.size() >= limit) break;
        if (!std::ranges::count(events_in_progress_, packet)) events_in_progress_.push_back(packet);
    }
}

void UMDEventPacketsSender::ForceSendPackage() {
    // Events that were picked stay in the list, and a later call sends them.
    if (events_in_progress_.empty() || options_.sharing_device_id.empty()) return;
    try {
        std::vector<UMDEvent> events;
        for (const Packet& packet : events_in_progress_) events.push_back(packet->Unpacked());
        // The number is raised only after all events are unpacked. It is 1 for the first package
        // after an arrival.
        host_.StartRoutine(ProceedRequest(
            events_in_progress_, UMDPackage::Of(std::move(events), ++packages_, options_, internal_options_, crypt_)));
    } catch (...) {
        DebugLogger::LogError("UMDEventPacketsSender.SendPackages Exception:\n" +
                              engine::Describe(std::current_exception()));
    }
}

// Both parameters are taken by value, as the routine outlives the call, and other packages change
// `events_in_progress_` while this one waits for its answer.
engine::Routine UMDEventPacketsSender::ProceedRequest(Packets carried, UMDPackage package) {
    if (options_.config.DetailedLogOfEventPackageBeforeSend())
        LogRequest("Event package added: \n" + package.JsonForLog());
    engine::net::WebRequest request({.url = RequestUrl(),
                                     .method = "POST",
                                     .headers = {{"Content-Type", "application/json"}},
                                     .body = package.Json(),
                                     .longest_seconds = UMDConstant::MaxResponsePause,
                                     .largest_answer = 1 << 20});
    const bool has_arrived = ProceedResponse(co_await request, package);

    // Events that have not arrived stay in the queue, and a later package takes them again.
    for (const Packet& packet : carried) {
        // Taken off after a failure too, or it would fill a place without being picked anew. If
        // another package's answer has already removed it, nothing happens.
        std::erase(events_in_progress_, packet);
        if (has_arrived) queue_.Remove(packet);
    }
    if (has_arrived)
        failures_ = packages_ = 0;
    else
        ++failures_;
}

bool UMDEventPacketsSender::ProceedResponse(const engine::net::Response& response, const UMDPackage& package) const {
    // Accepts the codes 200 to 299: 204 / 100 is 2, but 301 / 100 is 3.
    const bool is_success = response.result == engine::net::Result::Success && response.code / 100 == 2;
    // Leaves before the texts are built, as masking and writing a whole package is wasted without
    // debug logging.
    if (!DebugLogger::IsDebug()) return is_success;
    if (is_success)
        LogRequest(fmt::format("Packet send succeded, HTTP response code: {}, answer: {}", response.code,
                               server::http::Masked(response.body)));
    else
        LogRequest(fmt::format("Packet send failed, HTTP response code: {}; Error: {}\nBody: {}", response.code,
                               response.error.empty() ? "empty" : response.error, package.JsonForLog()));
    return is_success;
}

void UMDEventPacketsSender::LogRequest(const std::string& message) const {
    DebugLogger::Debug(fmt::format("UMDSendEventPacketRequest: {};\n url: {}", message, RequestUrl()));
}

} // namespace ulvo
