// Interface for the ways in which a report can leave the device.
#pragma once

#include "engine/base/event.h"
#include "library/diagnostics/reports/model/report.h"

namespace diagnostics::reports {

// These names are stored in a file: do not change them.
NAMED_ENUM(UploadDataManagerType, std::int32_t, RlvServer, UlVoClient)

class IReportUploadManager {
public:
    virtual ~IReportUploadManager() = default;
    virtual std::string Type() const = 0;
    virtual bool CanUpload(const Report& report) const = 0;
    virtual void UploadReport(const Report& report) = 0;
    // The report is no longer needed here, whether it has arrived or not. May be raised within `UploadReport`.
    engine::Event<const Report&> UploadReportComplete;
};

} // namespace diagnostics::reports
