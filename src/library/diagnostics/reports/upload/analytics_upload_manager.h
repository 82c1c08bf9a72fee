// Sends an event to the analytics client for each report. It does not wait for an answer.
#pragma once

#include "library/diagnostics/frame/configuration.h"
#include "library/diagnostics/reports/parameters.h"
#include "library/diagnostics/reports/upload/upload_manager.h"

namespace diagnostics::reports {

class UlVoUploadManager final : public IReportUploadManager, public IParametersUpdate {
public:
    // `send` may be empty; then nothing is sent.
    UlVoUploadManager(core::logging::ILogging* logger, UlvoCallback send);

    std::string Type() const override { return engine::ToText(UploadDataManagerType::UlVoClient); }
    // False for all reports until the first configuration.
    bool CanUpload(const Report& report) const override { return is_active_ && !report.type.empty(); }
    void UploadReport(const Report& report) override;
    void OnUpdateParameters(const Parameters& parameters) override;

private:
    using Dictionary = engine::Dictionary;
    void Announce(const Report& report) const;
    void SendData(const std::string& event, const Dictionary& parameters) const;

    Dictionary LogParameters(const Report& report) const;
    Dictionary GlitchParameters(const Report& report) const;
    Dictionary FreezeParameters(const Report& report) const;
    Dictionary UserParameters(const Report& report) const;
    // A custom key replaces the parameter of the same name.
    Dictionary WithCustomKeys(const Report& report, Dictionary parameters) const;
    Dictionary WithStack(const std::string& stack, Dictionary parameters) const;

    core::logging::ILogging* const logger_;
    const UlvoCallback send_;
    bool is_active_ = false, sends_states_ = false, sends_stacktrace_ = false;
};

} // namespace diagnostics::reports
