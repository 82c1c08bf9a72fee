// A report for each error in the log.
#pragma once

#include "library/diagnostics/center.h"
#include "library/diagnostics/logs/pipeline.h"
#include "library/diagnostics/reports/model/providers.h"

namespace diagnostics::reports {

class LogReportProvider final : public IReportProvider {
public:
    explicit LogReportProvider(ModuleParameters& services) : services_(services) {}
    std::string Type() const override { return engine::ToText(ReportType::Log); }

    // From any thread; from another than the main one the report is made when the next frame begins.
    void CreateReport(const logs::LogData& record);

private:
    ModuleParameters& services_;
};

// Picks the records. It is deaf until it is configured, and once the provider is gone.
class UploadLogToServerOutput final : public logs::ILogOutput, public IParametersUpdate {
public:
    explicit UploadLogToServerOutput(std::weak_ptr<LogReportProvider> reports) : reports_(std::move(reports)) {}

    std::string Type() const override { return "Korvu.DiagnosticCenter.Reports.Providers.UploadLogToServerOutput"; }
    void OutputLog(const logs::ILogProvider& provider, const logs::LogData& record) override;
    void OnUpdateParameters(const Parameters& parameters) override;

private:
    const std::weak_ptr<LogReportProvider> reports_;
    bool is_active_ = false, takes_warnings_ = false;
};

} // namespace diagnostics::reports
