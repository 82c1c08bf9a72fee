// Offers each report to the upload managers, and deletes its archive when all that took it are finished.
#pragma once

#include "library/diagnostics/center.h"
#include "library/diagnostics/reports/archives/archive_manager.h"
#include "library/diagnostics/reports/upload/report_states.h"
#include "library/diagnostics/reports/upload/upload_manager.h"

namespace diagnostics::reports {

class UploadReportsControl {
public:
    // It listens to the reports from the center's start on.
    UploadReportsControl(ModuleParameters& services, ArchiveManager& archives, engine::Event<const Report&>& reports,
                         std::vector<IReportUploadManager*> managers);

    // One that is known already goes only to those that have not finished it.
    void AddReport(const Report& report);

private:
    void Run();
    void ForgetLostArchives();

    ArchiveManager& archives_;
    engine::Event<const Report&>& reports_;
    const std::vector<IReportUploadManager*> managers_;
    ReportStatesController states_;
    engine::Subscriptions subscriptions_;
    core::runtime::TimerOnFrameLogic tidying_{engine::TimeSpan::Seconds(5), [this] { ForgetLostArchives(); }};
};

} // namespace diagnostics::reports
