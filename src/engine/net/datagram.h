// One datagram to a host over IPv4, and the first that comes back.
#pragma once

#include <memory>
#include <optional>
#include <string>

namespace engine::net {

// The exchange begins with the constructor and runs on a thread of its own. Its owner may destroy it at any time
// without waiting.
class DatagramExchange {
public:
    DatagramExchange(std::string host, int port, std::string question, float longest_seconds);
    ~DatagramExchange();
    DatagramExchange(const DatagramExchange&) = delete;

    // The answer. None before it has arrived, and when the exchange has failed.
    std::optional<std::string> Answer() const;

private:
    // The thread may outlive the exchange: looking up a name can't be stopped.
    struct Shared;
    std::shared_ptr<Shared> shared_;
};

} // namespace engine::net
