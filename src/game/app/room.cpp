#include "game/app/room.h"

#include "engine/base/container.h"
#include "game/app/app_review/room.h"
#include "game/app/clock/time_provider.h"
#include "game/app/config/room.h"
#include "game/app/custom_events/custom_events_manager.h"
#include "game/app/debug/pages.h"
#include "game/app/logger/room.h"
#include "game/app/resources/room.h"
#include "game/app/saving/room.h"
#include "game/app/server_configs/room.h"
#include "game/app/services/room.h"
#include "game/app/startup/room.h"

namespace app {

void RegisterTypes(engine::TypeList& types) {
    resources::RegisterTypes(types);
    services::RegisterTypes(types);
}

void RegisterServices(engine::Container& services) {
    services.Add<clock::TimeProvider>().As<clock::ITimeProvider>();
    services.Add<custom_events::CustomEventsManager>().As<custom_events::ICustomEventsManager>();
    services.Add<custom_events::CustomEventHandlersFactory>().As<custom_events::ICustomEventHandlersFactory>();
    logger::RegisterServices(services);
    startup::RegisterServices(services);
    config::RegisterServices(services);
    server_configs::RegisterServices(services);
    saving::RegisterServices(services);
    resources::RegisterServices(services);
    app_review::RegisterServices(services);
    services::RegisterServices(services);
    AddDebugPages(services);
}

} // namespace app
