// Sends reports to the reports server, one after the other. First it sends the summary, and then the archive if the
// server asks for it. For a report that a person has asked for, it sends both at once.
#pragma once

#include <deque>

#include "library/diagnostics/reports/upload/server_uploader.h"
#include "library/diagnostics/reports/upload/upload_manager.h"

namespace diagnostics::reports {

class ServerReportUploadManager final : public IReportUploadManager {
public:
    ServerReportUploadManager(ReportsParameters& parameters, ServerUploader& uploader, core::logging::ILogging* logger);

    std::string Type() const override { return engine::ToText(UploadDataManagerType::RlvServer); }
    bool CanUpload(const Report&) const override { return true; }
    // Does nothing when the report is in the queue already.
    void UploadReport(const Report& report) override;
    // Removes a report from the queue, because its archive was deleted. One that is being sent stays.
    void Forget(const std::string& id);

    // Raised right after `UploadReportComplete`.
    engine::Event<const UploadArgs&> UploadComplete;

private:
    void UploadNext();
    void OnAttempt(const UploadArgs& attempt);
    // Sends the first report of the queue again, with its archive.
    void UploadWithArchive(UploadArgs upload);
    engine::Routine ReadAndUpload(DataContainer data, UploadArgs upload);
    void UploadWith(std::string log_data, UploadArgs upload);
    void GiveUp(UploadArgs upload, const std::string& reason);
    void Finish(const UploadArgs& upload);
    Report TakeFirst();

    ReportsParameters& parameters_;
    ServerUploader& uploader_;
    core::logging::ILogging* const logger_;
    std::deque<Report> queue_;
    // The message for the first report of the queue, while that is being sent.
    std::shared_ptr<UploadData> current_;
    engine::Routine reading_;
    engine::Subscription attempts_;
};

} // namespace diagnostics::reports
