// Reports of freezes and crashes.
#pragma once

#include "library/diagnostics/glitches/glitches_module.h"
#include "library/diagnostics/reports/model/providers.h"

namespace diagnostics::reports {

class PlatformReportsProvider final : public IReportProvider, public IParametersUpdate {
public:
    PlatformReportsProvider(ModuleParameters& services, std::string app_number)
        : services_(services), app_number_(std::move(app_number)) {}
    std::string Type() const override { return engine::ToText(ReportType::PlatformGlitch); }

    void OnAnrCaught(const std::string& stack, glitches::GlitchSession session);
    // The crash is one of the previous run.
    void OnCrashCaught(const std::string& tag, const std::string& stack);
    void OnUpdateParameters(const Parameters& parameters) override;

private:
    Reason BuildReason(const std::string& tag, std::string message, const std::string& stack,
                       glitches::GlitchSession session) const;

    ModuleParameters& services_;
    const std::string app_number_;
    // Replaces the stack, by which the server groups reports, so that it makes one group for each kind of glitch and
    // build.
    bool overrides_stacktrace_ = true;
};

} // namespace diagnostics::reports
