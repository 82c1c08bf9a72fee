// Turns what the sources raise into archives: drops repeats, attaches logs and snapshots, and packs it all.
#pragma once

#include <deque>

#include "library/diagnostics/center.h"
#include "library/diagnostics/reports/archives/archive_manager.h"
#include "library/diagnostics/reports/model/providers.h"
#include "library/diagnostics/reports/model/report.h"

namespace diagnostics::reports {

// The earlier session that a report about this number is filled from, and scrambled like. Null for the running one, and
// for one that has left nothing.
std::shared_ptr<SessionManager> FindEarlierSession(const SessionManager& running, int session);

class ReportsManager {
public:
    // Of the files that a source attaches itself.
    static constexpr std::int64_t largest_attached_file = 5 << 20;
    static constexpr std::size_t remembered_reasons = 20;

    ReportsManager(ModuleParameters& services, ArchiveManager& archives);

    // An empty type, or one that is taken, is logged and changes nothing.
    void RegisterReportProvider(std::shared_ptr<IReportProvider> source);
    void UnRegisterReportProvider(const IReportProvider& source);
    // Their items are attached in this order.
    void RegisterReportInfoProvider(std::shared_ptr<IReportInfoProvider> provider);
    void UnRegisterReportInfoProvider(const IReportInfoProvider& provider);

    // For each new archive, and a second after the start for each that is still there.
    engine::Event<const Report&> GenerateEvent;

private:
    struct Source {
        std::shared_ptr<IReportProvider> provider;
        engine::Subscription reports;
    };

    void LoadPrevReports();
    void OnReportGenerate(const ReportData& data);
    bool IsRepeat(const ReportData& data);
    std::optional<Report> CreateReport(const ReportData& data);
    ReportInfos Attachments(const ReportData& data, SessionManager& session) const;
    bool HasType(const std::string& type, const char* operation) const;

    ModuleParameters& services_;
    ArchiveManager& archives_;
    std::map<std::string, Source> sources_;
    std::vector<std::shared_ptr<IReportInfoProvider>> info_providers_;
    std::deque<HashReport> recent_;
    bool is_reporting_ = false;
    core::runtime::TimerOnFrameLogic reloading_{engine::TimeSpan::Seconds(1), [this] { LoadPrevReports(); }};
};

} // namespace diagnostics::reports
