// Interfaces for the sources of reports, and for those that attach something to every report.
#pragma once

#include "engine/base/event.h"
#include "library/diagnostics/reports/model/reason.h"
#include "library/diagnostics/reports/model/report_info.h"

namespace diagnostics {
class SessionManager;
}

namespace diagnostics::reports {

// A report that is not packed yet. Its `reason` names its type and the session that it is about.
struct ReportData {
    Reason reason;
    ReportInfos info;
    // True when a person has asked for the report.
    bool is_unique_report = false;
};

class IReportProvider {
public:
    virtual ~IReportProvider() = default;
    // Names this source. A second one of the same type is not registered.
    virtual std::string Type() const = 0;
    engine::Event<const ReportData&> GenerateEvent;
};

class IReportInfoProvider {
public:
    virtual ~IReportInfoProvider() = default;
    // Names the item that is attached. A second provider of the same type is not registered.
    virtual std::string Type() const = 0;
    // The item as it is in the running session, and as an earlier session has left it. Never null.
    virtual std::shared_ptr<const ReportInfo> GetReportInfo() = 0;
    virtual std::shared_ptr<const ReportInfo> GetReportInfoOf(SessionManager& earlier) = 0;
};

} // namespace diagnostics::reports
