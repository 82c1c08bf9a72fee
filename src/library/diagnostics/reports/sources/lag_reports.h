// Reports of lags. The first lag of each detector is reported at once. After each report the detector has to pause,
// longer every time.
#pragma once

#include "library/diagnostics/center.h"
#include "library/diagnostics/reports/model/providers.h"

namespace diagnostics::reports {

class LagsReportProvider final : public IReportProvider {
public:
    LagsReportProvider(ModuleParameters& services, std::string app_number);
    ~LagsReportProvider() override;
    std::string Type() const override { return engine::ToText(ReportType::Lags); }

    // Sets the pauses of a detector. Lags are reported only after this call.
    void SetLimitReports(const std::string& detector, const lags::LagReportRestrictions& restrictions);
    // During a pause, a newer file of the same detector replaces the one that waits.
    void OnSaveLagInfo(const std::string& detector, const Path& file);

private:
    class CoolDown;
    void CheckForSendReport(const std::string& detector);

    ModuleParameters& services_;
    const std::string app_number_;
    std::map<std::string, std::unique_ptr<CoolDown>> cool_downs_;
    std::map<std::string, Path> pending_;
};

} // namespace diagnostics::reports
