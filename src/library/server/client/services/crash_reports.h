// Sends crash reports to the backend, one at a time, each until it gets there.
#pragma once

#include <deque>
#include <string>

namespace server {

class IRlvManager;
class RequestParameters;

struct CrashReport {
    std::string message, stacktrace, log_data;

    // The whole event, as JSON.
    std::string CreateEventString(const RequestParameters& parameters) const;
};

// The manager must live as long as the client.
class ReportsManager {
public:
    static constexpr std::size_t CrashReportLimit = 10;

    explicit ReportsManager(IRlvManager& client) : client_(client) {}

    // Drops the report when another with the same message or stack trace is queued. When the queue is full, the oldest
    // report makes room.
    void SendCrashReport(std::string message, std::string stacktrace, std::string log_data);

private:
    void Next();

    IRlvManager& client_;
    std::deque<CrashReport> pending_;
    bool is_sending_ = false;
};

} // namespace server
