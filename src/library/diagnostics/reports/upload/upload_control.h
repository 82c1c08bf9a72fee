// Gives each report to all upload managers that want it, and deletes its archive when the last of them has finished.
#pragma once

#include "library/diagnostics/center.h"
#include "library/diagnostics/reports/archives/archive_manager.h"
#include "library/diagnostics/reports/upload/report_states.h"
#include "library/diagnostics/reports/upload/upload_manager.h"

namespace diagnostics::reports {

class UploadReportsControl {
public:
    // Handles every report that `reports` raises, from the start of the center on.
    UploadReportsControl(ModuleParameters& services, ArchiveManager& archives, engine::Event<const Report&>& reports,
                         std::vector<IReportUploadManager*> managers);

    // A report that is known from an earlier run only goes to the upload managers that have not finished it.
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
