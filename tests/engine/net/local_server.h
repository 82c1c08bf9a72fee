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

class LocalServer {
public:
    // Gets the whole request and gives all that is sent back.
    using Answer = std::function<std::string(const std::string& request)>;

    explicit LocalServer(Answer answer) : answer_(std::move(answer)), socket_(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        bind(socket_, reinterpret_cast<sockaddr*>(&address), size);
        getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
        listen(socket_, 16);
        port_ = ntohs(address.sin_port);
        thread_ = std::thread([this] { Serve(); });
    }
    ~LocalServer() {
        shutdown(socket_, SHUT_RDWR);
        thread_.join();
        close(socket_);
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
    void Serve() {
        for (int client; (client = accept(socket_, nullptr, nullptr)) >= 0; close(client)) {
            const std::string request = Read(client);
            {
                const std::scoped_lock lock(lock_);
                requests_.push_back(request);
            }
            const std::string answer = answer_(request);
            for (std::size_t sent = 0; sent < answer.size();) {
                const ssize_t now = send(client, answer.data() + sent, answer.size() - sent, MSG_NOSIGNAL);
                if (now <= 0) break;
                sent += std::size_t(now);
            }
            shutdown(client, SHUT_WR);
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
            expected = body + 4 + (length < body ? std::stoul(request.substr(length + 16, 20)) : 0);
        }
        return request;
    }

    const Answer answer_;
    const int socket_;
    int port_ = 0;
    mutable std::mutex lock_;
    std::vector<std::string> requests_;
    std::thread thread_;
};

} // namespace engine::net
