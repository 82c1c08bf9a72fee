/*
 * Joins the services of the center to the session counters and the logger, starts it and takes it
 * down. Init has to come before Run, which relies on the session numbers that Init sets up. Run
 * and OnUpdateParameters both trim the stored sessions to max_count_sessions_.
 */
#include "library/diagnostics/center.h"

#include "library/core/io/common_io.h"
#include "library/diagnostics/debug_ex.h"
#include "library/diagnostics/logs/log_module.h"

namespace diagnostics {

void DiagnosticCenterModule::StartHook(SessionsController& counters) {
    counters.StartAppSessionControl();
    DebugEx::InitDeferredLogs();
}

DiagnosticCenterModule::DiagnosticCenterModule() = default;

DiagnosticCenterModule::~DiagnosticCenterModule() {
    // The outputs of the log use the other parts of the center, which are destroyed before it.
    if (Logs) Logs->Stop();
}

void DiagnosticCenterModule::Init(CommonParameters parameters, SessionsController& counters,
                                  std::shared_ptr<core::logging::ILogging> logger) {
    common_ = std::move(parameters);
    // The services and the configuration were made with a reference to this proxy, so only its
    // target changes here.
    logger_->Set(std::move(logger));
    ContextIO::SetLogger(logger_);
    counters.Init();
    counters.SetAppSession(common_.CurrentSession());
    Sessions().Init(counters);
    // Replaced last, because SetAppSession above still needs the number from the caller's
    // function.
    common_.session = [this] { return Sessions().AppSession(); };
}

void DiagnosticCenterModule::Run() {
    using core::io::CommonIO;
    // Earlier versions kept their logs in this folder.
    if (Sessions().ModuleSession() <= 2)
        CommonIO::DeleteDirectory(engine::files::DataFolder() / "Logs", CommonIO::Contents::DeleteToo);
    Sessions().ClearSessions(max_count_sessions_);
    SessionsController::CopySessionsInfoTo(Sessions().InfoDirectory());
    services_.runner.Run();
}

void DiagnosticCenterModule::OnUpdateParameters(const diagnostics::Parameters& parameters) {
    // A missing key keeps the present limit, which is 10 at the start.
    max_count_sessions_ = parameters.Get<int>("maxCountSessions", max_count_sessions_);
    Sessions().ClearSessions(max_count_sessions_);
}

} // namespace diagnostics
