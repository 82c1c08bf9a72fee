// Sends the queue's events to the collector, one package after every pause, and removes them from the queue once they
// have arrived. The pauses grow with every failure.
//
// It does not wait for an answer before the next package, so the collector may get an event more than once.
#pragma once

#include "library/analytics_clients/ulvo/queue/queue.h"
#include "library/analytics_clients/ulvo/sending/package.h"

namespace engine::net {
struct Response;
}

namespace ulvo {

class UMDEventPacketsSender {
public:
    UMDEventPacketsSender(const UMDOptions& options, const UMDInternalOptions& internal_options, const UMDCrypt& crypt,
                          UMDEventPacketsListManager& queue, UMDUpdateManager& host);

    // Sends until the queue is empty. A new event starts it again.
    void StartProcessing();
    // Sends all events in flight in one package now. Does nothing while there is no shared device id.
    void ForceSendPackage();

private:
    engine::Routine Wait();
    float GetRepeatPauseTime() const;
    void PickEvents();

    engine::Routine ProceedRequest(Packets carried, UMDPackage package);
    bool ProceedResponse(const engine::net::Response& response, const UMDPackage& package) const;
    std::string RequestUrl() const { return options_.ServerUrl() + UMDConstant::LogEndpoint; }
    void LogRequest(const std::string& message) const;

    const UMDOptions& options_;
    const UMDInternalOptions& internal_options_;
    const UMDCrypt& crypt_;
    UMDEventPacketsListManager& queue_;
    UMDUpdateManager& host_;
    engine::Subscription additions_;

    bool is_running_ = false;
    Packets events_in_progress_;
    // How many packages have failed, and how many were sent, since the last one that arrived.
    std::uint32_t failures_ = 0, packages_ = 0;
};

} // namespace ulvo
