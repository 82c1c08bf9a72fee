// Makes an archive of every report that a source asks for. It drops repeats, and attaches logs and snapshots.
#pragma once

#include <deque>

#include "library/diagnostics/center.h"
#include "library/diagnostics/reports/archives/archive_manager.h"
#include "library/diagnostics/reports/model/providers.h"
#include "library/diagnostics/reports/model/report.h"

namespace diagnostics::reports {

// The earlier session with this number, whose files belong into a report about it. Null when that is the running
// session, and when the session has left no files.
std::shared_ptr<SessionManager> FindEarlierSession(const SessionManager& running, int session);

class ReportsManager {
public:
    // The largest size of a file that a source attaches itself.
    static constexpr std::int64_t largest_attached_file = 5 << 20;
    static constexpr std::size_t remembered_reasons = 20;

    ReportsManager(ModuleParameters& services, ArchiveManager& archives);

    // A source whose type is empty, or registered already, is refused with a line in the log.
    void RegisterReportProvider(std::shared_ptr<IReportProvider> source);
    void UnRegisterReportProvider(const IReportProvider& source);
    // Items are attached in the order in which their providers were registered.
    void RegisterReportInfoProvider(std::shared_ptr<IReportInfoProvider> provider);
    void UnRegisterReportInfoProvider(const IReportInfoProvider& provider);

    // Raised for each new archive and, a second after the start, for each that earlier runs have left.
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
