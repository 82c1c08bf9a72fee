#include "library/server/http/connectivity/connection_handler.h"

namespace server::http {

void ConnectionHandler::Init() {
    subscriptions_ += observer_.ChangeNetworkConnect.Subscribe([this](bool is_connected) {
        if (is_connected) for_network_.Release("OnChangeNetwork");
    });
    subscriptions_ += observer_.Server().ChangeState.Subscribe([this] {
        if (IsServer()) for_server_.Release("OnChangeServerState");
    });
    subscriptions_ += observer_.Internet().ChangeState.Subscribe([this] {
        if (IsInternet()) for_internet_.Release("OnChangeInternetState");
    });
}

bool ConnectionHandler::Add(WaitingList& list, const Waiter& waiter, const char* tag) {
    list.Add(waiter);
    core::logging::LogBuilder(IsTrace(logger_.get(), this, tag)).AddNode("Count Callbacks", list.Count()).Build();
    return true;
}

} // namespace server::http
