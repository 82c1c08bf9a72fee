// One of the ways by which a report leaves the device.
#pragma once

#include "engine/base/event.h"
#include "library/diagnostics/reports/model/report.h"

namespace diagnostics::reports {

// The names are kept in a file.
NAMED_ENUM(UploadDataManagerType, std::int32_t, RlvServer, UlVoClient)

class IReportUploadManager {
public:
    virtual ~IReportUploadManager() = default;
    virtual std::string Type() const = 0;
    virtual bool CanUpload(const Report& report) const = 0;
    virtual void UploadReport(const Report& report) = 0;
    // It has no more use for the report, whether that has arrived or not. May come inside `UploadReport`.
    engine::Event<const Report&> UploadReportComplete;
};

} // namespace diagnostics::reports
