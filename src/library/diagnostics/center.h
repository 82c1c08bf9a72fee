// The diagnostic center: logs, lags, crashes and the reports about them. It owns all its parts.
#pragma once

#include "library/core/logging/outputs.h"
#include "library/diagnostics/frame/config.h"
#include "library/diagnostics/frame/services.h"
#include "library/diagnostics/frame/sessions.h"

namespace diagnostics {

namespace logs {
class LogModule;
}
namespace reports {
class ReportsModule;
class AppStateModule;
} // namespace reports
namespace glitches {
class GlitchesModule;
}
namespace lags {
class MonitorLagsModule;
}

class DiagnosticCenterModule;

struct CommonParameters {
    bool is_debug_mode = false;
    std::function<int()> session;

    Path RootDirectory() const { return Paths::ModulePath(); }
    int CurrentSession() const { return session ? session() : 0; }
};

// The services that every part of the center is made with. They outlive all parts.
struct ModuleParameters {
    DiagnosticCenterModule& module;
    core::logging::ILogging& logger;
    SessionManager session_manager;
    Runner runner;
    AppHelper app_helper{runner};
    SaveControl save_control{app_helper};
};

class DiagnosticCenterModule final : public IParametersUpdate {
public:
    static constexpr const char* tag = "DiagnosticCenter";
    static constexpr const char* version = "1.7.2";

    // To be called before the first scene: counts the start of the program, and keeps the game's log lines until there
    // is a center to write them.
    static void StartHook(SessionsController& counters);

    // Throws when there is no world.
    DiagnosticCenterModule();
    ~DiagnosticCenterModule() override;

    const CommonParameters& Parameters() const { return common_; }
    ModuleParameters& Services() { return services_; }
    SessionManager& Sessions() { return services_.session_manager; }
    ConfigurationModule& Configuration() { return configuration_; }

    // --- for the builder ---
    void Init(CommonParameters parameters, SessionsController& counters,
              std::shared_ptr<core::logging::ILogging> logger);
    void Run();
    void OnUpdateParameters(const diagnostics::Parameters& parameters) override;

private:
    const std::shared_ptr<core::logging::LoggerProxy> logger_ = std::make_shared<core::logging::LoggerProxy>();
    ModuleParameters services_{*this, *logger_};
    ConfigurationModule configuration_{*logger_};
    CommonParameters common_;
    int max_count_sessions_ = ModuleSettings::default_count_sessions;

public:
    // The parts. One whose node was left out of the build is null. They are destroyed from the last to the first.
    std::shared_ptr<logs::LogModule> Logs;
    std::shared_ptr<reports::ReportsModule> Reports;
    std::shared_ptr<reports::AppStateModule> AppStates;
    std::shared_ptr<glitches::GlitchesModule> Glitches;
    std::shared_ptr<lags::MonitorLagsModule> MonitorLags;
};

using IDiagnosticCenter = DiagnosticCenterModule;

} // namespace diagnostics
