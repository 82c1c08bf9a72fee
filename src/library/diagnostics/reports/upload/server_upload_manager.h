// Reports for the reports server, one after the other. The archive follows only when the server asks for it; a report
// that a person has asked for brings it along.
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
    // One that waits already is not taken twice.
    void UploadReport(const Report& report) override;
    // For a report whose archive is gone, unless it is under way.
    void Forget(const std::string& id);

    // Right after `UploadReportComplete`.
    engine::Event<const UploadArgs&> UploadComplete;

private:
    void UploadNext();
    void OnAttempt(const UploadArgs& attempt);
    // With the archive of the first report.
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
    // Of the first report, while it is under way.
    std::shared_ptr<UploadData> current_;
    engine::Routine reading_;
    engine::Subscription attempts_;
};

} // namespace diagnostics::reports
