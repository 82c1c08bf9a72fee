// Who asks for reports, and who has something to attach to all of them.
#pragma once

#include "engine/base/event.h"
#include "library/diagnostics/reports/model/reason.h"
#include "library/diagnostics/reports/model/report_info.h"

namespace diagnostics {
class SessionManager;
}

namespace diagnostics::reports {

// A report before it is packed. Its type and the session that it is about stand in the reason.
struct ReportData {
    Reason reason;
    ReportInfos info;
    // Somebody has asked for it.
    bool is_unique_report = false;
};

class IReportProvider {
public:
    virtual ~IReportProvider() = default;
    // No two of the same are taken.
    virtual std::string Type() const = 0;
    engine::Event<const ReportData&> GenerateEvent;
};

class IReportInfoProvider {
public:
    virtual ~IReportInfoProvider() = default;
    // The name of its item. No two of the same are taken.
    virtual std::string Type() const = 0;
    // Of the running session, and as an earlier one has left it. Never null.
    virtual std::shared_ptr<const ReportInfo> GetReportInfo() = 0;
    virtual std::shared_ptr<const ReportInfo> GetReportInfoOf(SessionManager& earlier) = 0;
};

} // namespace diagnostics::reports
