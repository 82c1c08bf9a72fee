// Where requests wait for the connection that they need.
#pragma once

#include "library/server/http/connectivity/observers.h"
#include "library/server/http/connectivity/waiting_list.h"

namespace server::http {

class ConnectionHandler {
public:
    ConnectionHandler(INetworkObserver& observer, std::shared_ptr<core::logging::ILogging> logger)
        : observer_(observer), logger_(std::move(logger)) {}
    // Begins to listen to the observer.
    void Init();

    bool IsNetwork() const { return observer_.IsNetwork(); }
    bool IsServer() const { return observer_.IsServer(); }
    bool IsInternet() const { return observer_.IsInternet(); }

    // False when that connection is there already. Otherwise the waiter is called once, when the connection returns.
    bool AddWaitNetwork(const Waiter& waiter) { return !IsNetwork() && Add(for_network_, waiter, "AddWaitNetwork"); }
    bool AddWaitServer(const Waiter& waiter) { return !IsServer() && Add(for_server_, waiter, "AddWaitServer"); }
    bool AddWaitInternet(const Waiter& waiter) {
        return !IsInternet() && Add(for_internet_, waiter, "AddWaitInternet");
    }

private:
    bool Add(WaitingList& list, const Waiter& waiter, const char* tag);

    INetworkObserver& observer_;
    std::shared_ptr<core::logging::ILogging> logger_;
    WaitingList for_network_, for_server_, for_internet_;
    engine::Subscriptions subscriptions_;
};

} // namespace server::http
