/*
 * Declares the link between the log and the crash reports, which lasts from Initialize until Stop
 * or destruction. Its services are held by reference and have to outlive it.
 */
#pragma once

#include "engine/outside/crashlytics.h"
#include "game/app/api/library_modules.h"
#include "game/game_foundation/engine_events/engine_events.h"

namespace diagnostics::logs {
class LogModule;
}

namespace app::logger {

class FirebaseLogOutput;

// Tells the other company's crash reports what the log says, and whose device this is.
class FirebaseCrashlyticsImplFacade {
public:
    FirebaseCrashlyticsImplFacade(library_modules::IIdsManager& ids, library_modules::IMasterModuleController& registry,
                                  game_foundation::engine_events::IEngineEventRaiser& events,
                                  engine::outside::ICrashlytics& crashlytics)
        : ids_(ids), registry_(registry), events_(events), crashlytics_(crashlytics) {}
    ~FirebaseCrashlyticsImplFacade() { Stop(); }

    // Nobody waits for the other company.
    void Initialize();
    void Stop();

private:
    void Run();
    engine::Task<> SetUserWhenReady();

    library_modules::IIdsManager& ids_;
    library_modules::IMasterModuleController& registry_;
    game_foundation::engine_events::IEngineEventRaiser& events_;
    engine::outside::ICrashlytics& crashlytics_;
    // Also marks that Run has succeeded: it is set there and cleared in Stop, after which Run can
    // register a new output.
    std::shared_ptr<FirebaseLogOutput> output_;
    // Weak, so that this object does not keep the log module alive.
    std::weak_ptr<diagnostics::logs::LogModule> logs_;
    engine::Subscription frames_;
};

} // namespace app::logger
