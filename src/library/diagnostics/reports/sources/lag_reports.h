// Reports of lags. The first of a detector goes at once; after each, what it finds is held back for a while that grows.
#pragma once

#include "library/diagnostics/center.h"
#include "library/diagnostics/reports/model/providers.h"

namespace diagnostics::reports {

class LagsReportProvider final : public IReportProvider {
public:
    LagsReportProvider(ModuleParameters& services, std::string app_number);
    ~LagsReportProvider() override;
    std::string Type() const override { return engine::ToText(ReportType::Lags); }

    // Makes the detector known, or changes its pauses.
    void SetLimitReports(const std::string& detector, const lags::LagReportRestrictions& restrictions);
    // Only the newest file of a detector waits.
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
