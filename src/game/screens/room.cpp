#include "game/screens/room.h"

#include "game/screens/booster_unlock/room.h"
#include "game/screens/content_loading/room.h"
#include "game/screens/loading/room.h"
#include "game/screens/lose/room.h"
#include "game/screens/main_menu/room.h"
#include "game/screens/puzzle/room.h"
#include "game/screens/settings/room.h"
#include "game/screens/start/room.h"
#include "game/screens/start_level/room.h"
#include "game/screens/system/room.h"
#include "game/screens/time_expired/room.h"
#include "game/screens/win/room.h"

namespace screens {

void RegisterTypes(engine::TypeList& types) {
    loading::RegisterTypes(types);
    start::RegisterTypes(types);
    main_menu::RegisterTypes(types);
    start_level::RegisterTypes(types);
    puzzle::RegisterTypes(types);
    booster_unlock::RegisterTypes(types);
    win::RegisterTypes(types);
    lose::RegisterTypes(types);
    settings::RegisterTypes(types);
    time_expired::RegisterTypes(types);
    system::RegisterTypes(types);
    content_loading::RegisterTypes(types);
}

void RegisterServices(engine::Container& services) {
    loading::RegisterServices(services);
    start::RegisterServices(services);
    main_menu::RegisterServices(services);
    start_level::RegisterServices(services);
    puzzle::RegisterServices(services);
    booster_unlock::RegisterServices(services);
    win::RegisterServices(services);
    lose::RegisterServices(services);
    settings::RegisterServices(services);
    time_expired::RegisterServices(services);
    system::RegisterServices(services);
    content_loading::RegisterServices(services);
}

} // namespace screens
