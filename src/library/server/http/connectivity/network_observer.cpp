#include "library/server/http/connectivity/network_observer.h"

namespace server::http {

NetworkObserver::NetworkObserver(const NetworkObserverParameters& parameters)
    : internet_(parameters.PingIntervalInternetConnection, WebObserver::WhileOk::KeepTesting),
      server_(parameters.PingIntervalServer, WebObserver::WhileOk::Rest),
      internet_problem_("internet", parameters.CountFailBeforeInternetProblem),
      server_problem_("server", parameters.CountFailBeforeServerProblem) {}

void NetworkObserver::Init(std::shared_ptr<IPing> server_ping, std::shared_ptr<IPing> internet_ping) {
    internet_.Follow(std::move(internet_ping));
    server_.Follow(std::move(server_ping));
    subscriptions_ += physical_->ChangeConnect.Subscribe(this, &NetworkObserver::FollowNetwork);
    subscriptions_ += internet_.ChangeState.Subscribe(this, &NetworkObserver::FollowInternet);
    subscriptions_ += internet_.PingComplete.Subscribe(this, &NetworkObserver::JudgeInternetPing);
    subscriptions_ += server_.PingComplete.Subscribe(this, &NetworkObserver::JudgeServerPing);
    subscriptions_ += server_.ChangeState.Subscribe([this] {
        if (IsServer()) internet_.SetState(NetworkState::Ok);
    });
    if (!IsNetwork()) return;
    server_.SetState(NetworkState::WaitConnect);
    internet_.SetState(NetworkState::WaitConnect);
}

void NetworkObserver::FollowNetwork(bool is_connected) {
    const bool was_disabled = internet_.State() == NetworkState::FullDisable;
    if (is_connected && was_disabled) internet_.SetState(NetworkState::WaitConnect);
    if (!is_connected && !was_disabled) {
        internet_problem_.ReportCertainFailure({"internet", "internet", "disabled_network"});
        internet_.SetState(NetworkState::FullDisable);
    }
    ChangeNetworkConnect.RaiseToEach(is_connected);
}

void NetworkObserver::FollowInternet() {
    if (!IsInternet()) server_.SetState(internet_.State());
}

void NetworkObserver::JudgeInternetPing() {
    if (IsInternet()) return internet_problem_.ReportSuccess();
    internet_problem_.ReportFailure({"internet", "internet", "ping_fail"});
}

void NetworkObserver::JudgeServerPing() {
    if (IsServer()) return server_problem_.ReportSuccess();
    server_problem_.ReportFailure({.type_connection = "server",
                                   .type_connection_problem = IsNetwork() && IsInternet() ? "server" : "internet",
                                   .error = "ping_fail",
                                   .type_request = "time"});
}

} // namespace server::http
