#include "library/server/client/events/event_manager.h"

namespace server {

bool ConnectProblemHandler::Handle(const EventData& data) {
    const bool needs_internet = data.Matches(OfflineEvents::InternetNeedConnect);
    const bool has_internet = data.Matches(OfflineEvents::InternetRestoreConnect);
    const bool needs_server = data.Matches(OfflineEvents::RlvServerNeedConnect);
    const bool has_server = data.Matches(OfflineEvents::RlvServerRestoreConnect);
    if (!needs_internet && !has_internet && !needs_server && !has_server) return false;

    if (needs_internet || !network_.IsInternet()) has_internet_problem_ = true;
    if (needs_server) has_server_problem_ = true;
    if (has_internet) has_internet_problem_ = false;
    // A server that was not tested yet is no problem yet.
    if (has_server || network_.IsServer() || network_.Server().State() == http::NetworkState::WaitConnect)
        has_server_problem_ = false;

    const bool has_problem = has_internet_problem_ || has_server_problem_;
    if (std::exchange(has_started_, has_problem) != has_problem)
        (has_problem ? InternetConnectionProblemStarted : InternetConnectionProblemFinished).RaiseToEach();
    if (has_problem) InternetConnectionProblemReceived.RaiseToEach();
    return true;
}

void EventManager::SetEvent(const EventData& data) {
    core::logging::LogBuilder(core::logging::IsInfo(&logger_, this)).AddNode("SetEvent", data).Build();
    problems_.Handle(data);
    Events.RaiseToEach(data);
}

} // namespace server
