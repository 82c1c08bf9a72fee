// Web requests. They run beside the game, also while no frames do; the answer comes to whoever waits for it.
//
//     net::WebRequest request({.url = address, .save_to = file});
//     const net::Response response = co_await request;
#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/base/enumeration.h"
#include "engine/waiting/waits.h"

namespace engine::net {

using Headers = std::vector<std::pair<std::string, std::string>>;

struct Request {
    std::string url; // http or https
    // GET and HEAD follow redirections, but never from https to http, and without credentials to another host.
    std::string method = "GET";
    // No others are sent than these and those that HTTP itself needs. A control character in one fails the request.
    Headers headers;
    std::string body;
    // The file for the answer, which is otherwise kept in memory. The file exists only once an answer with the code 200
    // has arrived completely.
    std::filesystem::path save_to;
    // Time limits for the whole request, and for a silence in which nothing arrives. 0 is no limit.
    float longest_seconds = 0, longest_silence_in_seconds = 0;
    // The limit for the unpacked answer, in bytes. A larger one ends with a `DataProcessingError`.
    std::uint64_t largest_answer = 32 << 20;
    // Whether the address may be that of a local file, "file:///...". Reading one gives the code 200.
    bool may_be_local_file = false;
};

// How a request has ended. `ProtocolError` means that the server has answered with an error code.
NAMED_ENUM(Result, int, Success, ConnectionError, ProtocolError, DataProcessingError, Timeout)

struct Response {
    Result result = Result::ConnectionError;
    std::string error; // empty after a success
    int code = 0;      // the server's; 0 when it did not answer
    Headers headers;   // names in lower case
    std::string body;
    std::string url; // where redirections have led
};

class InProcessTransfer;
class NetworkTransfer;

// One request, which is sent when it is awaited. Destroying the object aborts it.
class WebRequest final : public Wait {
public:
    explicit WebRequest(Request request);
    ~WebRequest() override;

    std::uint64_t ReceivedBytes() const;
    // From 0 to 1; 0 as long as the size of the answer is not known.
    float Progress() const;

    void await_suspend(std::coroutine_handle<> waiter);
    Response await_resume();

private:
    bool IsDue(const FrameTime& time) override;

    const Request request_;
    Response response_;
    // One of these two carries the request. Both are null when it can't be sent.
    std::unique_ptr<InProcessTransfer> in_process_;
    std::unique_ptr<NetworkTransfer> network_;
    std::optional<std::uint64_t> received_in_process_;
};

} // namespace engine::net
