// Hosts that the program answers itself: requests to them open no socket and look up no name.
//
//     net::InProcessHost host("scores.numbergrove.invalid", [](const net::Request&) { return net::Reply::Of(200, "7");
//     });
//
// No name that ends in ".invalid" exists anywhere, so a request to one that nobody answers here fails here, too.
#pragma once

#include <limits>

#include "engine/net/web_request.h"

namespace engine::net {

struct Reply {
    static constexpr float never = std::numeric_limits<float>::infinity();

    static Reply Of(int code, std::string body = "");
    static Reply Refusal();

    Response response;
    // How long the answer takes, in real time. With 0 it comes in the frame after the request.
    float seconds = 0;
};

// Answers the requests to one host for as long as it lives. Of several for one host the newest answers. Main thread
// only.
class InProcessHost {
public:
    using Answer = std::function<Reply(const Request&)>;

    InProcessHost(std::string name, Answer answer);
    ~InProcessHost();
    InProcessHost(const InProcessHost&) = delete;

private:
    friend class InProcessTransfer;
    const std::string name_;
    const Answer answer_;
};

// The host of an address, in lower case and without the port.
std::string HostOf(std::string_view url);
// Whether a request to this address stays inside the program.
bool IsInProcess(std::string_view url);

// What a web request does in place of using the network. It keeps to the request's limits as the network would.
class InProcessTransfer {
public:
    explicit InProcessTransfer(const Request& request) : request_(request) {}
    // Call it once a frame, until it returns the response.
    std::optional<Response> Step(float seconds);

private:
    Reply Ask() const;
    Response Deliver(Response response) const;

    const Request& request_;
    std::optional<Reply> reply_;
    float passed_ = 0;
};

} // namespace engine::net
