// Sends requests to the reports server, one at a time. One that fails is sent again every second; without a network it
// waits.
#pragma once

#include "engine/base/event.h"
#include "engine/waiting/task.h"
#include "library/core/logging/logging.h"
#include "library/diagnostics/reports/upload/messages.h"

namespace diagnostics::reports {

struct UploadArgs {
    // Null when no request could be made of the report.
    std::shared_ptr<UploadData> data;
    UploadReportResponse response;
};

class ServerUploader {
public:
    // Archives above this size are handled on another thread, because they would hold up a frame.
    static constexpr std::int64_t large_archive = 1 << 19;

    ServerUploader(ReportsParameters& parameters, core::logging::ILogging* logger)
        : parameters_(parameters), logger_(logger) {}

    void Upload(std::shared_ptr<UploadData> data);
    void Remove(const UploadData& data);
    static bool IsOnline();

    // Raised after every attempt. When the response has no network error, the request has left the queue.
    engine::Event<const UploadArgs&> UploadCheck;

private:
    engine::Routine SendInRounds();
    engine::Routine Send(std::shared_ptr<const UploadData> data, UploadReportResponse& response);

    ReportsParameters& parameters_;
    core::logging::ILogging* const logger_;
    std::vector<std::shared_ptr<UploadData>> queue_;
    engine::Routine rounds_;
};

} // namespace diagnostics::reports
