/*
 * Answers web requests by functions inside the program. Hosts enter a static table under their
 * lower-case names and leave it when destroyed. A transfer asks its host once, in its first step,
 * then holds the reply back until its delay has passed or a limit of the request strikes. Delivery
 * checks the size and writes the file, if one is wanted.
 */
#include "engine/net/in_process.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/files/files.h"

namespace engine::net {

static std::multimap<std::string, const InProcessHost*>& Hosts() {
    static std::multimap<std::string, const InProcessHost*> hosts;
    return hosts;
}

Reply Reply::Of(int code, std::string body) {
    const bool is_error = code >= 400;
    return {{.result = is_error ? Result::ProtocolError : Result::Success,
             .error = is_error ? "The server answers with " + std::to_string(code) : "",
             .code = code,
             .body = std::move(body)}};
}

Reply Reply::Refusal() { return {{.result = Result::ConnectionError, .error = "No connection to the host"}}; }

InProcessHost::InProcessHost(std::string name, Answer answer) : name_(Lowered(name)), answer_(std::move(answer)) {
    Hosts().emplace(name_, this);
}

InProcessHost::~InProcessHost() {
    // Compares the pointer and not the name, which another living host may share.
    std::erase_if(Hosts(), [this](const auto& entry) { return entry.second == this; });
}

std::string HostOf(std::string_view url) {
    const std::size_t scheme_end = url.find("://");
    if (scheme_end != url.npos) url.remove_prefix(scheme_end + 3);
    // A bare host works as well: "Host:80/a" gives "host".
    return Lowered(url.substr(0, url.find_first_of(":/?#")));
}

bool IsInProcess(std::string_view url) {
    const std::string host = HostOf(url);
    return host.ends_with(".invalid") || Hosts().contains(host);
}

std::optional<Response> InProcessTransfer::Step(float seconds) {
    if (!reply_) reply_ = Ask();
    passed_ += seconds;
    // A limit counts only when it is shorter than the reply's delay, so one long frame makes no
    // timeout: with a delay of 1, a limit of 2 and a step of 5 seconds, the reply is still
    // delivered.
    for (const float limit : {request_.longest_seconds, request_.longest_silence_in_seconds})
        if (limit > 0 && limit < reply_->seconds && limit <= passed_)
            return Response{.result = Result::Timeout, .error = "Request timeout", .url = request_.url};
    if (passed_ < reply_->seconds) return std::nullopt;
    return Deliver(std::move(reply_->response));
}

Reply InProcessTransfer::Ask() const {
    const auto [first, end] = Hosts().equal_range(HostOf(request_.url));
    if (first == end) return Reply::Refusal();
    try {
        // Equal keys keep the order in which they were inserted, so the last of the range is the
        // newest host.
        return std::prev(end)->second->answer_(request_);
    } catch (...) {
        // An exception of the answering function reaches the caller as a reply with code 500.
        LogCurrentException("net.InProcessHost");
        return Reply::Of(500);
    }
}

Response InProcessTransfer::Deliver(Response response) const {
    response.url = request_.url;
    bool is_taken = response.body.size() <= request_.largest_answer;
    // Only a success with code 200 becomes a file; another reply leaves the disk untouched.
    if (is_taken && !request_.save_to.empty() && response.result == Result::Success && response.code == 200)
        is_taken = files::WriteFile(request_.save_to, response.body) == files::Result::Done;
    if (!is_taken) {
        response.result = Result::DataProcessingError;
        response.error = "The answer can't be taken";
    }
    // With a file wanted, the body is dropped even when no file was written, as after a 404.
    if (!is_taken || !request_.save_to.empty()) response.body = {};
    return response;
}

} // namespace engine::net
