#include "library/server/http/connectivity/observers.h"

#include "library/server/http/sending/later.h"

namespace server::http {

float NetworkProblemController::ProblemTime() const { return started_at_ ? Now() - *started_at_ : 0; }

void NetworkProblemController::ReportSuccess() {
    failures_ = 0;
    StartOrEnd({.type_connection = type_network_});
}

void NetworkProblemController::ReportFailure(const NetworkProblemInfo& info) {
    ++failures_;
    ConnectionProblemFailReceive.RaiseToEach(info);
    StartOrEnd(info);
}

void NetworkProblemController::ReportCertainFailure(const NetworkProblemInfo& info) {
    failures_ = threshold_ - 1;
    ReportFailure(info);
}

void NetworkProblemController::StartOrEnd(const NetworkProblemInfo& info) {
    const bool is_problem = failures_ >= threshold_;
    if (is_problem == IsProblemStarted()) return;
    const float duration = ProblemTime();
    started_at_ = is_problem ? std::optional(Now()) : std::nullopt;
    if (is_problem)
        ConnectionProblemStarted.RaiseToEach(info);
    else
        ConnectionProblemEnded.RaiseToEach(duration);
}

} // namespace server::http
