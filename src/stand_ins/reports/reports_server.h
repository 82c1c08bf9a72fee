// The server that collects reports of errors, lags and crashes, as a function inside the program.
//
//     ReportsServer server;
//     const net::InProcessHost host = server.Listen();
//     server.SetBehaviour(Behaviour::WantsArchives);
#pragma once

#include <deque>
#include <mutex>

#include "engine/data/value.h"
#include "engine/net/in_process.h"

namespace stand_ins::reports {

// How the server answers. `Refuses` and `Fails` are proper answers that say so, `InternalError` is the status 500, and
// `Garbled` is no JSON.
NAMED_ENUM(Behaviour, int, Accepts, WantsArchives, Refuses, Fails, InternalError, Garbled, Silent)

struct ReceivedReport {
    // The report's JSON.
    engine::Dictionary request;
    // The attached archive; empty when there was none.
    std::string archive;
};

// Can be used on any thread.
class ReportsServer {
public:
    static constexpr const char* host = "reports.numbergrove.invalid";
    static constexpr std::size_t kept_reports = 20;

    // The last reports that it has accepted lie in the folder's "Received", as JSON and archive. A tester may put
    // "behaviour.json" beside that: {"answer": "Refuses"}. Without a folder nothing is written.
    explicit ReportsServer(std::filesystem::path folder = {});

    engine::net::Reply Answer(const engine::net::Request& request);
    // Answers `host` for as long as the result lives.
    [[nodiscard]] engine::net::InProcessHost Listen();

    void SetBehaviour(Behaviour behaviour);
    // The last reports that were accepted.
    std::vector<ReceivedReport> Received() const;
    // How many requests have arrived, accepted or not.
    int RequestCount() const;

private:
    void Keep(ReceivedReport report);
    void Store(const ReceivedReport& report) const;

    const std::filesystem::path folder_;
    mutable std::mutex lock_;
    Behaviour behaviour_ = Behaviour::Accepts;
    std::deque<ReceivedReport> received_;
    int request_count_ = 0;
};

} // namespace stand_ins::reports
