// Couples the three views: without a network there is no internet, doubt about the internet is doubt about the server,
// and a server that answers proves the internet.
#pragma once

#include "library/server/http/connectivity/physical_network.h"
#include "library/server/http/connectivity/web_observer.h"

namespace server::http {

struct NetworkObserverParameters {
    // In seconds.
    float PingIntervalServer = 30, PingIntervalInternetConnection = 15;
    int CountFailBeforeServerProblem = 2, CountFailBeforeInternetProblem = 2;
};

class NetworkObserver final : public INetworkObserver {
public:
    explicit NetworkObserver(const NetworkObserverParameters& parameters = {});
    // To be called once. Begins to test as soon as there is a network.
    void Init(std::shared_ptr<IPing> server_ping, std::shared_ptr<IPing> internet_ping = PingService::InternetPing());

    bool IsNetwork() const override { return physical_->IsNetworkConnect(); }
    WebObserver& Internet() override { return internet_; }
    WebObserver& Server() override { return server_; }
    NetworkProblemController& InternetConnectionProblem() override { return internet_problem_; }
    NetworkProblemController& ServerConnectionProblem() override { return server_problem_; }

private:
    void FollowNetwork(bool is_connected);
    void FollowInternet();
    void JudgeInternetPing();
    void JudgeServerPing();

    std::shared_ptr<PhysicalNetworkController> physical_ = PhysicalNetworkController::Shared();
    WebObserver internet_, server_;
    NetworkProblemController internet_problem_, server_problem_;
    engine::Subscriptions subscriptions_;
};

} // namespace server::http
