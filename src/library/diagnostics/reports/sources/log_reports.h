// Makes a report of each error in the log.
#pragma once

#include "library/diagnostics/center.h"
#include "library/diagnostics/logs/pipeline.h"
#include "library/diagnostics/reports/model/providers.h"

namespace diagnostics::reports {

class LogReportProvider final : public IReportProvider {
public:
    explicit LogReportProvider(ModuleParameters& services) : services_(services) {}
    std::string Type() const override { return engine::ToText(ReportType::Log); }

    // May be called on any thread. The report is made on the main thread, if need be when the next frame begins.
    void CreateReport(const logs::LogData& record);

private:
    ModuleParameters& services_;
};

// The output of the log that chooses the records for reports. It ignores all records before the first configuration,
// and after the provider was destroyed.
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
