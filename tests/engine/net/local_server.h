// A web server on this machine, for as long as a test needs it.
#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace engine::net {

// One thread accepts clients and serves them one after another, so a slow answer holds up the next
// client. The answer and the pace are called on that thread, not on the test's.
class LocalServer {
public:
    // Returns the whole response to a whole request, headers included.
    using Answer = std::function<std::string(const std::string& request)>;
    // Called before each byte of a response's body is sent, which it may delay.
    using Pace = std::function<void()>;

    explicit LocalServer(Answer answer, Pace pace = {}) : answer_(std::move(answer)), pace_(std::move(pace)) { Open(); }
    ~LocalServer() {
        Close();
        close(port_keeper_);
    }

    // Between `Close` and `Open` the server refuses every connection, and keeps its port.
    void Close() {
        // The destructor calls this again after a test has closed the server itself, and then
        // nothing is left to do.
        if (!thread_.joinable()) return;
        // The shutdown makes the waiting accept fail, which ends the thread's loop. The socket is
        // closed only after the join, when the thread no longer uses it. An answer under way is
        // finished first.
        shutdown(socket_, SHUT_RDWR);
        thread_.join();
        close(socket_);
    }
    // A running server has to be closed before this, because assigning to a thread that is still
    // joinable ends the program.
    void Open() {
        socket_ = BoundSocket();
        listen(socket_, 16);
        thread_ = std::thread([this] { Serve(); });
    }

    std::string Address(const std::string& path) const {
        return "http://127.0.0.1:" + std::to_string(port_) + "/" + path;
    }
    std::vector<std::string> Requests() const {
        const std::scoped_lock lock(lock_);
        return requests_;
    }

    static std::string Good(const std::string& body) {
        return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
    }

private:
    // The first socket gets a free port, and all later ones the same port.
    int BoundSocket() {
        const int bound = socket(AF_INET, SOCK_STREAM, 0), yes = 1;
        setsockopt(bound, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        // Port 0 lets the system choose, and getsockname below tells the choice. Later calls ask
        // for that same port, which SO_REUSEADDR allows while the keeper, which never listens, is
        // bound to it.
        sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(port_), .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        bind(bound, reinterpret_cast<sockaddr*>(&address), size);
        getsockname(bound, reinterpret_cast<sockaddr*>(&address), &size);
        port_ = ntohs(address.sin_port);
        return bound;
    }
    void Serve() {
        for (int client; (client = accept(socket_, nullptr, nullptr)) >= 0; close(client)) {
            const std::string request = Read(client);
            {
                // The request is noted before it is answered, so a test that has its response also
                // finds the request. The lock is released before the answer runs, which may take
                // long.
                const std::scoped_lock lock(lock_);
                requests_.push_back(request);
            }
            Write(client, answer_(request));
            // Tells the client that the response is over, which matters when it has no
            // Content-Length.
            shutdown(client, SHUT_WR);
        }
    }
    void Write(int client, const std::string& answer) const {
        // With a pace the headers go out together and the body byte by byte, so a body of "petals"
        // calls it six times.
        const std::size_t at_once = pace_ ? answer.find("\r\n\r\n") + 4 : answer.size();
        for (std::size_t sent = 0; sent < answer.size();) {
            if (sent >= at_once) pace_();
            // Without MSG_NOSIGNAL a client that has hung up would end the whole test program with
            // SIGPIPE.
            const ssize_t now = send(client, answer.data() + sent, sent < at_once ? at_once - sent : 1, MSG_NOSIGNAL);
            if (now <= 0) return;
            sent += std::size_t(now);
        }
    }
    static std::string Read(int client) {
        std::string request;
        std::size_t expected = std::string::npos;
        char bytes[4096];
        while (request.size() < expected) {
            const ssize_t count = recv(client, bytes, sizeof bytes, 0);
            if (count <= 0) break;
            request.append(bytes, std::size_t(count));
            const std::size_t body = request.find("\r\n\r\n");
            if (body == std::string::npos) continue;
            const std::size_t length = request.find("Content-Length: ");
            // The total is known once the blank line has come: if that starts at 100 and the
            // length is 3, 107 bytes are expected. A Content-Length found only after the blank
            // line is part of the body and does not count.
            expected = body + 4 + (length < body ? std::stoul(request.substr(length + 16, 20)) : 0);
        }
        return request;
    }

    const Answer answer_;
    const Pace pace_;
    std::uint16_t port_ = 0;
    // Must stay below port_, which BoundSocket reads and sets while the members are being
    // initialised.
    const int port_keeper_ = BoundSocket();
    int socket_ = -1;
    mutable std::mutex lock_;
    std::vector<std::string> requests_;
    std::thread thread_;
};

} // namespace engine::net
