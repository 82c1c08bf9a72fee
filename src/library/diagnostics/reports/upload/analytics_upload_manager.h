// Announces each report as an event of the analytics client, and is done with it at once.
#pragma once

#include "library/diagnostics/frame/configuration.h"
#include "library/diagnostics/reports/parameters.h"
#include "library/diagnostics/reports/upload/upload_manager.h"

namespace diagnostics::reports {

class UlVoUploadManager final : public IReportUploadManager, public IParametersUpdate {
public:
    // Without a callback nothing is sent.
    UlVoUploadManager(core::logging::ILogging* logger, UlvoCallback send);

    std::string Type() const override { return engine::ToText(UploadDataManagerType::UlVoClient); }
    // None before the first configuration.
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
    // A custom key takes the place of a parameter of its name.
    Dictionary WithCustomKeys(const Report& report, Dictionary parameters) const;
    Dictionary WithStack(const std::string& stack, Dictionary parameters) const;

    core::logging::ILogging* const logger_;
    const UlvoCallback send_;
    bool is_active_ = false, sends_states_ = false, sends_stacktrace_ = false;
};

} // namespace diagnostics::reports
