// The stand-in backend behind a real socket on the loopback address.
#pragma once

#include "engine/base/text.h"
#include "stand_ins/backend/backend.h"
#include "tests/engine/net/local_server.h"

namespace stand_ins::backend {

// With `Fault::Absent` it closes each connection without an answer. With `Fault::Silent` it answers nobody until
// `HangUp`.
class ServedBackend {
public:
    // `backend` may be any stand-in with a function `Answer`.
    explicit ServedBackend(auto& backend)
        : answer_([&backend](const net::Request& request) { return backend.Answer(request); }) {}
    ~ServedBackend() { HangUp(); }

    std::string Address() const { return server_.Address(""); }
    // The requests as they were received, headers included.
    std::vector<std::string> Requests() const { return server_.Requests(); }
    // Between `Close` and `Open` every connection is refused.
    void Close() { server_.Close(); }
    void Open() { server_.Open(); }
    // Closes the connections that wait for an answer, now and from now on.
    void HangUp() {
        hangs_up_ = true;
        hangs_up_.notify_all();
    }

private:
    std::string Answer(const std::string& request) {
        const net::Reply reply = answer_(Read(request));
        if (reply.seconds == net::Reply::never) hangs_up_.wait(false);
        return Write(reply);
    }

    static net::Request Read(std::string_view text) {
        const std::size_t head_end = text.find("\r\n\r\n");
        if (head_end == text.npos) return {};
        const auto lines = engine::Split(text.substr(0, head_end), '\n');
        const auto words = engine::Split(lines[0], ' ');
        net::Request request{.url = std::string(words.at(1)),
                             .method = std::string(words[0]),
                             .body = std::string(text.substr(head_end + 4))};
        for (const std::string_view line : lines | std::views::drop(1))
            request.headers.emplace_back(engine::Lowered(line.substr(0, line.find(':'))),
                                         engine::Trimmed(line.substr(line.find(':') + 1)));
        for (const auto& [name, value] : request.headers)
            if (name == "host") request.url = "http://" + value + request.url;
        return request;
    }

    static std::string Write(const net::Reply& reply) {
        const net::Response& response = reply.response;
        if (response.code == 0) return "";
        const bool is_cut = response.result == net::Result::ConnectionError;
        std::string text = "HTTP/1.1 " + std::to_string(response.code) + " Answer\r\nConnection: close\r\n";
        for (const auto& [name, value] : response.headers) text += name + ": " + value + "\r\n";
        text += "Content-Length: " + std::to_string(response.body.size() + is_cut) + "\r\n\r\n";
        text += response.body;
        return text;
    }

    const net::InProcessHost::Answer answer_;
    std::atomic<bool> hangs_up_ = false;
    net::LocalServer server_{std::bind_front(&ServedBackend::Answer, this)};
};

} // namespace stand_ins::backend
