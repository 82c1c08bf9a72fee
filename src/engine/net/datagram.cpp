/*
 * Sends one datagram and waits for one answer on a detached thread. Owner and thread share their
 * state through a shared pointer, so it lasts as long as the longer-lived of the two. The thread
 * looks up the host, connects, sends, receives, stores the answer and closes the socket; the
 * destructor merely wakes it.
 */
#include "engine/net/datagram.h"

#include <netdb.h>
#include <sys/socket.h>
#include <unistd.h>

#include <mutex>
#include <thread>

#include "engine/net/in_process.h"

namespace engine::net {

struct DatagramExchange::Shared {
    void Exchange(const std::string& host, int port, const std::string& question, float longest_seconds);
    bool Connect(const std::string& host, int port);

    std::mutex lock;
    int socket = -1;
    bool is_given_up = false;
    std::optional<std::string> answer;
};

DatagramExchange::DatagramExchange(std::string host, int port, std::string question, float longest_seconds)
    : shared_(std::make_shared<Shared>()) {
    // No thread starts here, so Answer stays empty for good.
    if (host.empty() || IsInProcess(host)) return;
    std::thread(&Shared::Exchange, shared_, std::move(host), port, std::move(question), longest_seconds).detach();
}

DatagramExchange::~DatagramExchange() {
    const std::scoped_lock held(shared_->lock);
    // Connect makes its socket under the same lock: either it sees this flag and stops, or the
    // socket is already there to be shut down.
    shared_->is_given_up = true;
    // Closing it would leave the thread waiting.
    if (shared_->socket >= 0) shutdown(shared_->socket, SHUT_RDWR);
}

std::optional<std::string> DatagramExchange::Answer() const {
    const std::scoped_lock held(shared_->lock);
    return shared_->answer;
}

bool DatagramExchange::Shared::Connect(const std::string& host, int port) {
    const addrinfo wanted{.ai_family = AF_INET, .ai_socktype = SOCK_DGRAM};
    addrinfo* found = nullptr;
    if (getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found) != 0) return false;
    const std::unique_ptr<addrinfo, void (*)(addrinfo*)> first(found, freeaddrinfo);

    // Taken only after the lookup, which may last long, so that the destructor need not wait for
    // it.
    const std::scoped_lock held(lock);
    if (is_given_up) return false;
    socket = ::socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    // For a datagram socket this sends nothing: it sets the address for send, and lets recv take
    // only what comes from there.
    return connect(socket, first->ai_addr, first->ai_addrlen) == 0;
}

void DatagramExchange::Shared::Exchange(const std::string& host, int port, const std::string& question,
                                        float longest_seconds) {
    char bytes[1500];
    ssize_t count = -1;
    if (Connect(host, port)) {
        // 2.5 seconds become 2500 milliseconds, then 2 seconds and 500000 microseconds. To the
        // socket, zero means no limit.
        const auto milliseconds = std::int64_t(longest_seconds * 1000);
        const timeval limit{milliseconds / 1000, milliseconds % 1000 * 1000};
        setsockopt(socket, SOL_SOCKET, SO_RCVTIMEO, &limit, sizeof limit);
        if (send(socket, question.data(), question.size(), MSG_NOSIGNAL) >= 0)
            count = recv(socket, bytes, sizeof bytes, 0);
    }
    const std::scoped_lock held(lock);
    // An empty datagram has a count of 0 and is an answer, too; -1 stands for failure.
    if (count >= 0) answer.emplace(bytes, std::size_t(count));
    // Reset under the lock, so that the destructor can't shut down a number that the system has
    // since given to something else.
    if (socket >= 0) close(std::exchange(socket, -1));
}

} // namespace engine::net
