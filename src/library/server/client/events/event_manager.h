// A small bus for what gets in the way of playing without the server.
#pragma once

#include "library/server/client/events/offline_events.h"
#include "library/server/http/connectivity/observers.h"

namespace server {

// Folds the events about internet and server into one problem, which lasts until neither has any.
class ConnectProblemHandler {
public:
    explicit ConnectProblemHandler(http::INetworkObserver& network) : network_(network) {}

    // False for an event that is not about the connection.
    bool Handle(const EventData& data);

    engine::Event<> InternetConnectionProblemStarted;
    // Raised for every event after which there is a problem, also for the first.
    engine::Event<> InternetConnectionProblemReceived;
    engine::Event<> InternetConnectionProblemFinished;

private:
    http::INetworkObserver& network_;
    bool has_started_ = false, has_internet_problem_ = false, has_server_problem_ = false;
};

class IEventManager {
public:
    virtual ~IEventManager() = default;
    virtual ConnectProblemHandler* NetworkEvents() = 0;
    engine::Event<const EventData&> Events;
};

// For who needs one before there is a client. It never says anything.
class WrapperEventManager final : public IEventManager {
public:
    ConnectProblemHandler* NetworkEvents() override { return nullptr; }
};

class EventManager final : public IEventManager {
public:
    EventManager(http::INetworkObserver& network, core::logging::ILogging& logger)
        : problems_(network), logger_(logger) {}

    ConnectProblemHandler* NetworkEvents() override { return &problems_; }
    void SetEvent(const EventData& data);
    void ClearListeners() { Events.RemoveAllListeners(); }

private:
    ConnectProblemHandler problems_;
    core::logging::ILogging& logger_;
};

} // namespace server
