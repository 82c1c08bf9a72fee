#include "game/app/room.h"

#include "engine/base/container.h"
#include "game/app/clock/time_provider.h"
#include "game/app/custom_events/custom_events_manager.h"
#include "game/app/server_configs/local_configs_provider.h"

namespace app {

void RegisterServices(engine::Container& services) {
    services.Add<clock::TimeProvider>().As<clock::ITimeProvider>();
    services.Add<custom_events::CustomEventsManager>().As<custom_events::ICustomEventsManager>();
    services.Add<custom_events::CustomEventHandlersFactory>().As<custom_events::ICustomEventHandlersFactory>();
    services.Add<server_configs::LocalConfigsProvider>().As<server_configs::ILocalConfigsProvider>();
}

} // namespace app
