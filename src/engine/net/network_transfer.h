// A web request on its way through the network, on a thread of its own.
#pragma once

#include <atomic>
#include <fstream>
#include <thread>

#include "engine/net/web_request.h"

namespace engine::net {

// Whether a redirection may be followed: only to http or https, and never from https to http.
bool MayRedirect(std::string_view from, std::string_view to);

class NetworkTransfer {
public:
    // Sends the request at once.
    explicit NetworkTransfer(const Request& request);
    // Aborts a request that has not ended, and deletes its unfinished file.
    ~NetworkTransfer();

    std::uint64_t ReceivedBytes() const { return received_; }
    // The size of the answer; 0 while it is not known.
    std::uint64_t ExpectedBytes() const { return expected_; }

    void WaitForEnd() const { is_done_.wait(false); }
    // None before the request has ended.
    std::optional<Response> TakeResponse();

private:
    // These run on the transfer's own thread. The `int` results are error codes of libcurl.
    void Perform();
    int Exchange(const std::string& url, const Headers& headers);
    void SetUp(const std::string& url);
    int FinishFile(int end);
    int ServerCode() const;
    static std::size_t TakeBytes(const char* bytes, std::size_t, std::size_t count, NetworkTransfer* transfer);
    static std::size_t TakeHeader(const char* line, std::size_t, std::size_t length, NetworkTransfer* transfer);

    const Request& request_;
    const std::chrono::steady_clock::time_point began_ = std::chrono::steady_clock::now();
    Response response_;
    std::filesystem::path unfinished_;
    std::ofstream file_;
    void *exchange_ = nullptr, *connection_ = nullptr;
    std::atomic<std::uint64_t> received_ = 0, expected_ = 0;
    std::atomic<bool> is_done_ = false, is_aborted_ = false;
    std::thread thread_;
};

} // namespace engine::net
