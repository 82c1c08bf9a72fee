// One datagram to a host over IPv4, and the first that comes back.
#pragma once

#include <memory>
#include <optional>
#include <string>

namespace engine::net {

// Runs beside the game from the moment it is made, and ends with its owner, who never waits for it.
class DatagramExchange {
public:
    DatagramExchange(std::string host, int port, std::string question, float longest_seconds);
    ~DatagramExchange();
    DatagramExchange(const DatagramExchange&) = delete;

    // None until there is one, and for ever after a failure.
    std::optional<std::string> Answer() const;

private:
    // The thread may outlive the exchange: looking up a name can't be stopped.
    struct Shared;
    std::shared_ptr<Shared> shared_;
};

} // namespace engine::net
