/*
 * Registers the diagnostic center and the crash reports, and ties the static log to the life of
 * the container. LogOfThisRun hooks the log up once the container is built and lets go of it on
 * destruction. BuildDiagnosticCenter passes on the game's settings, and two startup entries start
 * the crash reports and switch on the detection of lags.
 */
#include "game/app/logger/room.h"

#include "engine/application/application.h"
#include "game/app/api/startup.h"
#include "game/app/logger/crash_log/crashlytics_facade.h"
#include "game/game_foundation/logger/project_logger.h"
#include "library/diagnostics/controller.h"
#include "library/diagnostics/debug_ex.h"
#include "library/diagnostics/glitches/glitches_module.h"
#include "library/diagnostics/lags/lags_module.h"
#include "library/diagnostics/logs/log_module.h"

namespace app::logger {
namespace {

using game_foundation::logger::ProjectLogger;
using namespace diagnostics;
using namespace library_modules;
using startup::Entry;

// The log is reached without the container, and yet belongs to one run.
struct LogOfThisRun {
    explicit LogOfThisRun(SessionsController& counters) { DiagnosticCenterModule::StartHook(counters); }
    ~LogOfThisRun() {
        // Static loggers outlive the container. Without these two steps they would keep pointing
        // at what this run has set up.
        DebugEx::UseConsole();
        ProjectLogger::SetLogger(nullptr);
    }
};

void BuildDiagnosticCenter(DiagnosticCenterBuilder& builder, SessionsController& counters,
                           engine::outside::INativeWatcher& watcher, engine::application::Application& application) {
    builder.SetSessionsController(counters);
    builder.Node<logs::LogsBuilder>().SetCustomLogFilter(
        [](const logs::LogData& record) { return PassesCustomLogFilter(record.message); });
    builder.Node<glitches::GlitchesBuilder>().SetNativeWatcher(watcher);
    // The rate is read at each call, so a later change counts too. It is rounded to the nearest
    // whole number: 59.94 gives 60. The application is captured by reference and must outlive this
    // function object.
    builder.Node<lags::MonitorLagsBuilder>().SetTargetFrameRate(
        [&application] { return int(std::lround(application.IntendedFrameRate())); });
}

void EnableLagsDetector(IMasterModuleController& registry) {
    const auto center = FindModule<IDiagnosticCenter>(registry);
    // Without a center or its lag monitor the entry does nothing.
    if (center && center->MonitorLags) center->MonitorLags->SetActiveDetect(true);
}

} // namespace

void RegisterServices(engine::Container& services) {
    services.Add<LogOfThisRun>();
    // Nothing else here asks for LogOfThisRun, so this request makes sure that it exists and its
    // hook runs as soon as the container is ready.
    services.WhenBuilt([](engine::Container& services) { services.Get<LogOfThisRun>(); });
    services.Add<FirebaseCrashlyticsImplFacade>();
    ConfigureModule<DiagnosticCenterController>(services, BuildDiagnosticCenter);
    startup::AddEntry(services, Entry::FirebaseCrashlyticsImplInit,
                      [](FirebaseCrashlyticsImplFacade& crashlytics) { crashlytics.Initialize(); });
    startup::AddEntry(services, Entry::EnableLagsDetectorInit, EnableLagsDetector);
}

} // namespace app::logger
