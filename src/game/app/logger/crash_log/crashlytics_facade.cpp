/*
 * Connects the log with the crash reports. Run registers an output with the log and gives it a
 * tick at each engine update, and Stop takes both back. The device id follows in a detached task,
 * after Firebase has started successfully.
 */
#include "game/app/logger/crash_log/crashlytics_facade.h"

#include "game/app/logger/crash_log/firebase_log_output.h"
#include "library/core/tasks/waiting.h"
#include "library/diagnostics/logs/log_module.h"

namespace app::logger {

using library_modules::FindModule;

void FirebaseCrashlyticsImplFacade::Initialize() {
    Run();
    SetUserWhenReady().Detach();
}

void FirebaseCrashlyticsImplFacade::Run() {
    const auto center = FindModule<diagnostics::IDiagnosticCenter>(registry_);
    // A second call changes nothing while an output is registered.
    if (output_ || !center || !center->Logs) return;
    output_ = std::make_shared<FirebaseLogOutput>(FindModule<firebase::IFirebaseWrapper>(registry_), crashlytics_);
    logs_ = center->Logs;
    center->Logs->RegisterLogOutput(output_);
    frames_ = events_.EngineUpdate.Subscribe([output = output_](float) { output->BeginFrame(); });
}

void FirebaseCrashlyticsImplFacade::Stop() {
    frames_.End();
    // The log module may be gone already, in which case there is nothing to unregister from. Run
    // sets logs_ and output_ together, so output_ is there whenever the lock succeeds.
    if (const auto logs = std::exchange(logs_, {}).lock()) logs->UnRegisterLogOutput(*output_);
    output_ = nullptr;
}

engine::Task<> FirebaseCrashlyticsImplFacade::SetUserWhenReady() {
    const auto firebase = FindModule<firebase::IFirebaseWrapper>(registry_);
    if (!firebase) co_return;
    core::tasks::ITaskSourceState& start = firebase->Init();
    co_await core::tasks::WaitTask(start);
    if (start.IsSuccess()) crashlytics_.SetUserId(ids_.PublicDeviceId().value_or(""));
}

} // namespace app::logger
