// Web requests. They run beside the game, also while no frames do; the answer comes to whoever waits for it.
//
//     net::WebRequest request({.url = address, .save_to = file});
//     const net::Response response = co_await request;
#pragma once

#include <atomic>
#include <filesystem>
#include <fstream>
#include <string>
#include <thread>
#include <vector>

#include "engine/base/enumeration.h"
#include "engine/waiting/waits.h"

namespace engine::net {

using Headers = std::vector<std::pair<std::string, std::string>>;

struct Request {
    std::string url; // http or https
    std::string method = "GET";
    Headers headers;
    std::string body;
    // Where the answer goes instead of into memory. The file is there when all of the answer is.
    std::filesystem::path save_to;
    // For the whole request, and for a time in which nothing arrives. 0 is no limit.
    float longest_seconds = 0, longest_silence_in_seconds = 0;
    std::uint64_t largest_answer = UINT64_MAX;
};

// A server that answers with an error gives a ProtocolError.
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

// Sent when it is awaited, once. It ends with its owner, wherever it is.
class WebRequest final : public Wait {
public:
    explicit WebRequest(Request request);
    ~WebRequest() override;

    std::uint64_t ReceivedBytes() const { return received_; }
    // From 0 to 1; 0 as long as the size of the answer is not known.
    float Progress() const;

    void await_suspend(std::coroutine_handle<> waiter);
    Response await_resume();

private:
    bool IsDue(const FrameTime& time) override;

    // All on the request's own thread.
    void Perform();
    void SetUp();
    static std::size_t TakeBytes(const char* bytes, std::size_t, std::size_t count, WebRequest* request);
    static std::size_t TakeHeader(const char* line, std::size_t, std::size_t length, WebRequest* request);

    const Request request_;
    Response response_;
    std::unique_ptr<InProcessTransfer> in_process_;
    std::ofstream file_;
    void *transfer_ = nullptr, *connection_ = nullptr;
    std::atomic<std::uint64_t> received_ = 0, expected_ = 0;
    std::atomic<bool> is_done_ = false, is_aborted_ = false;
    std::thread thread_;
};

} // namespace engine::net
