/*
 * Fills one container with the analytics services by handing it to the registration function of
 * each nested room in turn, from the hub to attribution; it registers nothing itself.
 */
#include "game/game_analytics/room.h"

#include "game/game_analytics/ab_tests/room.h"
#include "game/game_analytics/attribution/room.h"
#include "game/game_analytics/hub/room.h"
#include "game/game_analytics/offline/room.h"
#include "game/game_analytics/raisers/room.h"

namespace game_analytics {

void RegisterServices(engine::Container& services) {
    hub::RegisterServices(services);
    raisers::RegisterServices(services);
    ab_tests::RegisterServices(services);
    offline::RegisterServices(services);
    attribution::RegisterServices(services);
}

} // namespace game_analytics
