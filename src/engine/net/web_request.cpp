/*
 * Carries one web request from `co_await` to its answer. `await_suspend` either creates one of two
 * transfers or fills `response_` with an error at once. `IsDue` then moves a finished transfer's
 * answer into `response_`, from where `await_resume` hands it out.
 */
#include "engine/net/web_request.h"

#include "engine/net/curl_library.h"
#include "engine/net/in_process.h"
#include "engine/net/network_transfer.h"

namespace engine::net {

// A line break would begin a header of the sender's choice.
static bool CanBeSent(const Request& request) {
    // The letters are unsigned because bytes of UTF-8 text, such as 0xC3, could be negative as
    // plain `char` and count as control characters.
    const auto is_plain = [](std::string_view text) {
        return std::ranges::none_of(text, [](unsigned char letter) { return letter < ' ' || letter == 127; });
    };
    return is_plain(request.method) && std::ranges::all_of(request.headers, [&](const auto& header) {
               return is_plain(header.first) && is_plain(header.second);
           });
}

WebRequest::WebRequest(Request request) : request_(std::move(request)) {}
WebRequest::~WebRequest() = default;

std::uint64_t WebRequest::ReceivedBytes() const {
    return network_ ? network_->ReceivedBytes() : received_in_process_.value_or(0);
}

float WebRequest::Progress() const {
    if (!network_) return received_in_process_ ? 1 : 0;
    const std::uint64_t expected = network_->ExpectedBytes();
    // 0 stands for an unknown size and must not be divided by. 50 of 200 bytes give 0.25; 150 of
    // 100 are capped at 1.
    return expected == 0 ? 0 : std::min(1.f, float(network_->ReceivedBytes()) / float(expected));
}

void WebRequest::await_suspend(std::coroutine_handle<> waiter) {
    // The order matters: a request answered in process never asks about curl, so trouble there
    // can't fail it.
    if (!CanBeSent(request_))
        response_ = {.error = "A header holds a control character", .url = request_.url};
    else if (IsInProcess(request_.url))
        in_process_ = std::make_unique<InProcessTransfer>(request_);
    else if (const auto trouble = CurlTrouble())
        response_ = {.result = Result::ConnectionError, .error = *trouble, .url = request_.url};
    else
        network_ = std::make_unique<NetworkTransfer>(request_);
    Wait::await_suspend(waiter);
}

bool WebRequest::IsDue(const FrameTime& time) {
    // Without a transfer, `response_` already holds the error from `await_suspend`.
    if (!in_process_ && !network_) return true;
    // On invented time an answer takes no time, or limits would be passed by chance.
    if (network_ && Waits::GetJobs() == Waits::Jobs::Inline) network_->WaitForEnd();
    std::optional<Response> response = network_ ? network_->TakeResponse() : in_process_->Step(time.real);
    if (!response) return false;
    response_ = std::move(*response);
    // Noted now, because `await_resume` moves the body away while `ReceivedBytes` may still be
    // asked.
    if (in_process_) received_in_process_ = response_.body.size();
    return true;
}

Response WebRequest::await_resume() { return std::move(response_); }

} // namespace engine::net
