// Three views of the connection, for whoever shows it or waits for it: whether the device has a network, whether
// public sites answer, and whether the server does.
#pragma once

#include "engine/base/enumeration.h"
#include "engine/base/event.h"
#include "library/core/logging/logging.h"

namespace server::http {

// In this order: there is no network; there is one, but no test has ended yet; the last test has failed; it has
// succeeded.
NAMED_ENUM(NetworkState, std::int32_t, FullDisable, WaitConnect, BadConnect, Ok)

// Watches the connection to the internet, or to the server.
class IWebObserver {
public:
    virtual ~IWebObserver() = default;

    virtual NetworkState State() const = 0;
    bool IsConnect() const { return State() == NetworkState::Ok; }
    // Asks for a test now. Once a second at most.
    virtual void Ping() = 0;

    engine::Event<> ChangeState;
    // Raised at the end of every test, also of one that was broken off.
    engine::Event<> PingComplete;
    engine::Event<> RestoreConnection;
    // Raised after every failed test that changes the state, also after the very first test, and when the network goes
    // while the connection was fine.
    engine::Event<> LostConnection;
};

class FakeAlwaysAvailableWebObserver final : public IWebObserver {
public:
    NetworkState State() const override { return NetworkState::Ok; }
    void Ping() override {}
};

NAMED_ENUM(SubtypeRequest, std::int32_t, Ping, DataRequest)

struct NetworkProblemInfo {
    // What has failed, and which of the two is to blame: "internet" or "server".
    std::string type_connection, type_connection_problem;
    std::string error;
    std::int64_t response_code = 0, server_response_code = 0;
    std::string url, type_request;
    SubtypeRequest subtype_request = SubtypeRequest::Ping;
};

// Failures in a row make a problem, which lasts until the next success.
class NetworkProblemController {
public:
    NetworkProblemController(std::string type_network, int count_fail_before_problem)
        : type_network_(std::move(type_network)), threshold_(count_fail_before_problem) {}

    const std::string& TypeNetwork() const { return type_network_; }
    bool IsProblemStarted() const { return started_at_.has_value(); }
    // In seconds; 0 without a problem.
    float ProblemTime() const;

    engine::Event<const NetworkProblemInfo&> ConnectionProblemStarted;
    // Raised for every failure, whether it makes a problem or not.
    engine::Event<const NetworkProblemInfo&> ConnectionProblemFailReceive;
    // The argument is how long the problem has lasted, in seconds.
    engine::Event<float> ConnectionProblemEnded;

    // --- for the observer ---
    void ReportSuccess();
    void ReportFailure(const NetworkProblemInfo& info);
    // Reports a failure that is a problem without a second one.
    void ReportCertainFailure(const NetworkProblemInfo& info);

private:
    void StartOrEnd(const NetworkProblemInfo& info);

    std::string type_network_;
    int threshold_, failures_ = 0;
    std::optional<float> started_at_;
};

class INetworkObserver {
public:
    virtual ~INetworkObserver() = default;

    virtual bool IsNetwork() const = 0;
    bool IsInternet() { return Internet().IsConnect(); }
    bool IsServer() { return Server().IsConnect(); }

    virtual IWebObserver& Internet() = 0;
    virtual IWebObserver& Server() = 0;
    virtual NetworkProblemController& InternetConnectionProblem() = 0;
    virtual NetworkProblemController& ServerConnectionProblem() = 0;

    engine::Event<bool> ChangeNetworkConnect;
    // For observers that learn of problems by other means than their tests; ours does not.
    engine::Event<const NetworkProblemInfo&> ServerProblemReceive;
};

} // namespace server::http
