/*
 * Registers the whole app by passing the type list and the container on to the rooms of its parts.
 * A new part has to be added here by hand, or its services stay unknown.
 */
#include "game/app/room.h"

#include "game/app/app_review/room.h"
#include "game/app/config/room.h"
#include "game/app/debug/pages.h"
#include "game/app/flow/room.h"
#include "game/app/logger/room.h"
#include "game/app/player/room.h"
#include "game/app/presentation/room.h"
#include "game/app/resources/room.h"
#include "game/app/saving/room.h"
#include "game/app/server_configs/room.h"
#include "game/app/startup/room.h"

namespace app {

// Just these two parts have types to list; the others below bring services alone.
void RegisterTypes(engine::TypeList& types) {
    resources::RegisterTypes(types);
    presentation::RegisterTypes(types);
}

void RegisterServices(engine::Container& services) {
    logger::RegisterServices(services);
    startup::RegisterServices(services);
    config::RegisterServices(services);
    server_configs::RegisterServices(services);
    saving::RegisterServices(services);
    resources::RegisterServices(services);
    app_review::RegisterServices(services);
    player::RegisterServices(services);
    flow::RegisterServices(services);
    presentation::RegisterServices(services);
    // The debug pages come from a function of their own, not from a room's RegisterServices.
    AddDebugPages(services);
}

} // namespace app
